#include "board/attempt.h"

#include "board/game.h"
#include "board/level.h"
#include "board/moves.h"
#include "board/tips.h"
#include "board/turn_end.h"
#include "board/view.h"
#include "core/chance.h"
#include "core/log.h"
#include "core/steps.h"
#include "rules/define.h"

#include <algorithm>

LevelAttempt PGameData;
BoardGeometry CommonGameData;

namespace
{
// The star battle and the monster road end when their moves are used up, never by a goal.
bool endsByGoals(int level)
{
	return level != weekday_level && level != weekend_level;
}

// An attempt may be left from inside a step of its own board, which has to live until that step is over.
void retireBoard()
{
	static std::unique_ptr<pCombat> retired;
	retired = std::move(PGameData.combat);
}

// With the last move made, points on their way to the meter are the player's already: nobody is asked to buy
// moves for a level that is won. Against time, only what has arrived counts.
int earnedScore()
{
	return PGameData.PVEScore + (PGameData.gameType == pGAMETYPE_STEP ? PGameData.flyingPoints : 0);
}

std::vector<GoalRecord> goalRecords(const MapRecord& level)
{
	std::vector<GoalRecord> records;
	for (const GoalEntry& goal : level.passCondition)
	{
		GoalRecord record;
		record.icon = goal.icon;
		if (level.goalMode == PVEPlayModelScore)
		{
			record.value = goal.type;
		}
		else
		{
			record.type = goal.type;
			record.num = goal.num;
			record.toyRange = goal.toyStep;
			record.pointCols = goal.pointCols;
		}
		records.push_back(std::move(record));
	}
	return records;
}

// What a crash must not lose is written once for each star, the highest first.
void keepStars()
{
	const MapRecord* level = MapCondition(PGameData.wayPoint);
	if (!level || !PGameData.PassCondition || PGameData.trial_card)
		return;
	for (std::size_t star = level->starCondition.size(); star-- > 0;)
		if (PGameData.PVEScore >= level->starCondition[star] && !PGameData.starsKept[star])
		{
			PGameData.starsKept[star] = true;
			levelInfoWriteIntoFile();
			return;
		}
}

bool areGoalsMet()
{
	if (PGameData.gameSubType == PVEPlayModelScore)
		return earnedScore() >= PGameData.pCRecords.front().value;
	return std::all_of(PGameData.pCRecords.begin(), PGameData.pCRecords.end(),
		[](const GoalRecord& goal) { return goal.num != 0 && goal.Index >= goal.num; });
}

void closePlay(pCombat& board)
{
	board.attempt.gameState = PGameStateTypePrepareEnd;
	board.attempt.useStep = board.step;
	board.attempt.PassCondition = true;
	if (!board.attempt.playAnimating)
		FillElementsFinished(board);
}

void timeIsUp(pCombat& board, bool passed)
{
	if (!passed && !board.attempt.faliTip)
	{
		board.attempt.faliTip = true;
		generateTipAction(board, PVE_TIP_FAIL, board.attempt.gameType);
	}
	else
	{
		generateTipAction(board, PVE_TIP_ENJOYTIME);
	}
	if (!isBoardBusy(board))
		doTipAnimationQueue(board);
}
}

Lifetime& attemptLifetime()
{
	static Lifetime lifetime;
	return lifetime;
}

BoardPoint getPointByColRow(double col, double row)
{
	const BoardGeometry& board = CommonGameData;
	return {board.MinX + (col - 1) * board.boxWidth + board.boxWidth / 2,
		board.MaxY + (row - 1) * board.boxHeight + board.boxHeight / 2};
}

Node* boosterInBar(int item)
{
	const auto cell = PGameData.items.find(item);
	return cell == PGameData.items.end() ? nullptr : cell->second.node.get();
}

bool LevelAttempt::takesMoves() const
{
	return gameState == PGameStateTypeGamePlaying && !PassCondition && !faliTip && !gameEnd &&
		!playAnimating && !matrixReseting;
}

bool PprepareGameStart()
{
	const MapRecord* level = MapCondition(PGameData.wayPoint);
	if (!level)
	{
		logerror("there is no level", PGameData.wayPoint);
		return false;
	}
	attemptLifetime().renew();
	retireBoard();

	LevelAttempt attempt;
	attempt.wayPoint = level->id;
	attempt.preHonor = PGameData.preHonor;
	attempt.lastSWMType = PGameData.lastSWMType;
	attempt.gateStep = level->gateStep;
	attempt.gateTime = level->gateTime;
	attempt.gameType = level->gameType();
	attempt.lastTime = level->gateStep.value_or(0);
	attempt.gameSubType = level->goalMode;
	attempt.pCRecords = goalRecords(*level);
	PGameData = std::move(attempt);
	return true;
}

void startBoard()
{
	PGameData.combat = std::make_unique<pCombat>(PGameData);
	initCombat(*PGameData.combat, PGameData.wayPoint);
}

void PgameOnTotallExit()
{
	attemptLifetime().renew();
	cancelStep(PGameData.timerID);
	retireBoard();
	PGameData.pCRecords.clear();
	PGameData.currValidRect.clear();
	PGameData.SWMonster.reset();
	PGameData.gameState = PGameStateTypeGameNone;
}

void PgameEnd(bool goal_met, Runaway runaway)
{
	if (PGameData.gameEnd)
		return;
	if (!goal_met)
		PGameData.PVEScore = 0;
	PGameData.flyingPoints = 0; // what has not reached the meter by now is lost
	PGameData.gameEnd = true;
	PGameData.runaway = runaway;
	PGameData.canTopBarStandByAnimation = false;
	PGameData.canPlayTipAnimation = false;
	cancelStep(PGameData.timerID);
	if (PGameData.combat)
		clearIntelligen(*PGameData.combat);
	levelEnded(goal_met);
}

void earnPoints(int points, Cell at)
{
	if (points <= 0 || PGameData.gameEnd)
		return;
	pointsSetOut(points);
	pveElementScoreUpLoadAnimate(points, at, randomFraction(), [points] { pointsArrive(points); });
}

void pointsSetOut(int points)
{
	PGameData.flyingPoints += points;
}

void pointsArrive(int points)
{
	if (PGameData.gameEnd)
		return;
	PGameData.flyingPoints -= points;
	gui17_RefreshScore(points);
}

void gui17_RefreshScore(int points)
{
	if (PGameData.gameEnd || (PGameData.EndingComing && !PGameData.PassCondition))
		return;
	const int before = PGameData.PVEScore;
	PGameData.PVEScore += points;
	showScore(before, PGameData.PVEScore);
	keepStars();

	const bool last_move_made =
		PGameData.gateStep && PGameData.combat && PGameData.combat->step >= *PGameData.gateStep;
	if (PGameData.gameSubType == PVEPlayModelScore && last_move_made && endsByGoals(PGameData.wayPoint))
		pveCheckPassCondition(pGAMETYPE_STEP);
}

GoalRecord* getTopTargetItem(int kind)
{
	for (GoalRecord& goal : PGameData.pCRecords)
		if (goal.type == kind && PGameData.gameSubType != PVEPlayModelScore)
			return &goal;
	return nullptr;
}

Counted pveRecorElementZ(int kind)
{
	GoalRecord* goal = PGameData.gameEnd ? nullptr : getTopTargetItem(kind);
	if (!goal)
		return {};
	if (goal->num == 0 || goal->num >= goal->Index) // ends one past the target: its readers allow for that
		++goal->Index;
	if (endsByGoals(PGameData.wayPoint))
		pveCheckPassCondition(pGAMETYPE_STEP);
	return {true, goal};
}

bool pveCheckPassCondition(int kind)
{
	if (!PGameData.combat || PGameData.pCRecords.empty())
		return false;
	pCombat& board = *PGameData.combat;
	const bool weekly_level_ends =
		!endsByGoals(PGameData.wayPoint) && (areMovesUsed(board) || PGameData.isGameLose);
	if (weekly_level_ends && PGameData.wayPoint == weekend_level)
		PGameData.playAnimating = false;
	const bool passed = weekly_level_ends || areGoalsMet();
	if (passed && !PGameData.PassCondition)
		closePlay(board);
	if (kind == pGAMETYPE_TIME)
		timeIsUp(board, passed);
	return passed;
}
