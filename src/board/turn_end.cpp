#include "board/turn_end.h"

#include "board/attempt.h"
#include "board/game.h"
#include "board/level_end.h"
#include "board/moves.h"
#include "board/obstacles/bomb_barrier.h"
#include "board/obstacles/cage.h"
#include "board/obstacles/clouds.h"
#include "board/obstacles/colour_door.h"
#include "board/obstacles/disguise.h"
#include "board/obstacles/flip_door.h"
#include "board/obstacles/flower.h"
#include "board/obstacles/ice_storm.h"
#include "board/obstacles/jumper.h"
#include "board/obstacles/locked_door.h"
#include "board/obstacles/moving_road.h"
#include "board/obstacles/poison.h"
#include "board/obstacles/rabbit.h"
#include "board/obstacles/road_monsters.h"
#include "board/obstacles/shell.h"
#include "board/obstacles/snowman.h"
#include "board/obstacles/star_war_monster.h"
#include "board/obstacles/step_ball.h"
#include "board/obstacles/storm.h"
#include "board/obstacles/swallow_monster.h"
#include "board/obstacles/turbo.h"
#include "board/obstacles/ufo.h"
#include "board/obstacles/wind_bag.h"
#include "board/resolve.h"
#include "board/runs.h"
#include "board/tips.h"
#include "board/view.h"
#include "core/chance.h"
#include "core/steps.h"

#include <algorithm>
#include <iterator>

namespace
{
constexpr int big_praise_from = 6; // steps of the combo ladder in one move
constexpr int small_praise_from = 4;
constexpr int moves_left_for_offer = 5;
constexpr int first_level_with_ads_in_play = 1011;
constexpr int ad_chance = 5000; // in 10000

enum class When
{
	always, // on every pass of the chain, also after boosters
	onceAMove,
};

enum class Until
{
	goalMet,
	end,
};

struct Phase
{
	const char* name; // its mark in `reEliminateCounts`
	ObstaclePhase act;
	When when = When::always;
	Until until = Until::goalMet;
	bool (*is_here)(pCombat&) = nullptr; // without its creature it is skipped
};

bool hasRoad(pCombat& board)
{
	return board.mapCondition->roadInfo != nullptr;
}

bool hasMovingRoad(pCombat& board)
{
	return board.mapCondition->MovingRoad != nullptr;
}

bool hasClouds(pCombat& board)
{
	return board.mapCondition->isCloudLevel();
}

// Every special obstacle has its turn here, in this order. Most resolve what they leave before they hand on;
// for the others, the rows "runs" and "runs and holes" do it. Below these, each has to do it itself.
constexpr Phase phases[] = {
	{"processElementTurbo", processElementTurbo, When::always, Until::end},
	{"processElementTurboPutIn", processElementTurboPutIn},
	{"processJumperMonsters", processJumperMonsters},
	{"processSwallowMonsters", processSwallowMonsters},
	{"processElementSnowMan", processElementSnowMan},
	{"processColorDoor", processColorDoor, When::onceAMove},
	{"randomStorm", randomStorm, When::onceAMove},
	{"processBallStepInfo", processBallStepInfo, When::onceAMove},
	{"processBombBarrierInfo", processBombBarrierInfo, When::onceAMove},
	{"processPoisonFrog", processPoisonFrog, When::onceAMove},
	{"processPoison", processPoison},
	{"processShell", processShell, When::onceAMove},
	{"processDisguise", processDisguise, When::onceAMove},
	{"processReScure", processReScure},
	{"runs", resolveRunsOr, When::always, Until::end},
	{"processIceStorm", processIceStorm},
	{"processElementUFO", processElementUFO},
	{"processRabbit", processRabbit, When::onceAMove},
	{"processRandomPutIn", processRandomPutIn, When::onceAMove},
	{"processShell2", processShell2, When::onceAMove, Until::end},
	{"processFlipDoor", processFlipDoor, When::onceAMove},
	{"processStarWarMonster", processStarWarMonster},
	{"processLockedDoor", processLockedDoor, When::always, Until::end, hasLockedDoors},
	{"runs and holes", resolveRunsAndHolesOr, When::always, Until::end},
	{"processRoadMonster", processRoadMonster, When::always, Until::goalMet, hasRoad},
	{"processWindBag", processWindBag, When::always, Until::end, hasWindBags},
	{"processMovingRoad", processMovingRoad, When::always, Until::end, hasMovingRoad},
	{"proccessClounds", proccessClounds, When::always, Until::goalMet, hasClouds},
};

bool acts(pCombat& board, const Phase& phase)
{
	if ((board.attempt.PassCondition && phase.until == Until::goalMet) ||
		(phase.is_here && !phase.is_here(board)))
		return false;
	return phase.when == When::always || takesTurnOfMove(board, phase.name);
}

void runPhases(pCombat& board, const Phase* phase)
{
	while (phase != std::end(phases) && !acts(board, *phase))
		++phase;
	if (phase == std::end(phases))
		return checkMatrixbeforeEnd(board);
	phase->act(board, [&board, phase] { runPhases(board, phase + 1); });
}

void praiseCombo(pCombat& board)
{
	if (board.eliminateNormalSoundStep < small_praise_from)
		return;
	generateTipAction(board, PVE_TIP_SHOWNICE, board.eliminateNormalSoundStep >= big_praise_from ? 1 : 2);
	board.eliminateNormalSoundStep = 0;
}

bool isNothingCollected(const pCombat& board)
{
	return std::ranges::all_of(
		board.attempt.pCRecords, [](const GoalRecord& goal) { return goal.Index == 0; });
}

void offerHelp(pCombat& board)
{
	const int allowed = board.attempt.gateStep.value_or(0);
	if (allowed - board.step == moves_left_for_offer && !board.attempt.lastAddStepTips)
		generateTipAction(board, PVE_TIP_ADDSTEP);
	if (board.step == allowed / 3 && isNothingCollected(board))
		generateTipAction(board, PVE_TIP_WIN);
	if (areMovesUsed(board) && !board.attempt.faliTip)
	{
		generateTipAction(board, PVE_TIP_FAIL, board.attempt.gameType);
		board.attempt.faliTip = true;
	}

	const bool middle = board.step >= allowed / 3 && board.step <= (2 * allowed + 2) / 3;
	if (middle && board.wayPoint >= first_level_with_ads_in_play && canOfferAdsInGame() &&
		randomUpTo(10000) <= ad_chance)
		showAdsShipInGame();
}

void TotallFillElementsFinished(pCombat& board)
{
	if (board.attempt.PassCondition)
		RookieGuider2("RESET", Lesson::force);
	else
		goOnAfterMove();
	setAllNodeInfoOpenZTest(board, false);
	board.attempt.playAnimating = false;
}
}

bool takesTurnOfMove(pCombat& board, const char* phase)
{
	return !board.usingItemEliminate && board.reEliminateCounts.insert(phase).second;
}

bool areMovesUsed(const pCombat& board)
{
	return board.attempt.gateStep && board.step >= *board.attempt.gateStep && board.coinStep == 0;
}

void animationActionEnd(pCombat& board)
{
	if (board.calculateType == ElimCalculateDefalut && board.automaticEliminating &&
		getCountSpeciallyElements(board) > 0 && AutoEliminateElement(board))
		return;
	if (EliminateElement(board))
		eliminateAllCryStalNodeInfos(board);
	else if (board.nextcallback)
		std::exchange(board.nextcallback, nullptr)();
	else
		runPhases(board, std::begin(phases));
}

void resolveRunsOr(pCombat& board, NextPhase next)
{
	if (EliminateElement(board))
		eliminateAllCryStalNodeInfos(board);
	else
		next();
}

void resolveHolesOr(pCombat& board, NextPhase next)
{
	if (!eliminateAllCryStalNodeInfos(board))
		next();
}

void resolveRunsAndHolesOr(pCombat& board, NextPhase next)
{
	resolveRunsOr(board, [&] { resolveHolesOr(board, next); });
}

void checkMatrixbeforeEnd(pCombat& board)
{
	// On a score level the last points may still be on their way.
	if (board.attempt.gameSubType == PVEPlayModelScore && board.attempt.gateStep &&
		board.step >= *board.attempt.gateStep)
		pveCheckPassCondition(pGAMETYPE_STEP);

	if (board.attempt.PassCondition)
		FillElementsFinished(board);
	else
		routeTipClock(board, [&board] { FillElementsFinished(board); });
	if (board.attempt.PassCondition)
		return;
	praiseCombo(board);
	if (board.attempt.gateStep)
		offerHelp(board);
	after(0, attemptLifetime(), [&board] { doTipAnimationQueue(board); });
}

void routeTipClock(pCombat& board, std::function<void()> then)
{
	FindOne(board);
	if (board.InteliGroup.empty())
	{
		board.attempt.matrixReseting = true; // also while the reshuffle waits for another tip to end
		generateTipAction(board, PVE_TIP_RESET, 0, std::move(then));
		after(0, attemptLifetime(), [&board] { doTipAnimationQueue(board); });
	}
	else if (then)
	{
		then();
	}
}

void FillElementsFinished(pCombat& board)
{
	if (board.calculateType == ElimCalculateDefalut)
		board.automaticEliminating = false;
	if (board.attempt.PassCondition)
	{
		processEnjoyTime(board);
	}
	else
	{
		openTopBarStandby();
		openTipStandby();
	}
	TotallFillElementsFinished(board);
}
