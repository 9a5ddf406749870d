#include "board/level_end.h"

#include "board/animation.h"
#include "board/attempt.h"
#include "board/effects.h"
#include "board/game.h"
#include "board/refill.h"
#include "board/resolve.h"
#include "board/runs.h"
#include "board/turn_end.h"
#include "board/view.h"
#include "core/chance.h"
#include "core/steps.h"

#include <memory>

namespace
{
constexpr double before_banner = 0.2;
constexpr double before_first_meteor = 0.33;
constexpr double between_meteors = 0.3;
constexpr double after_meteor = 0.3;
constexpr double before_firing = 0.1;
constexpr int meteor_points = 2500;
constexpr double plan_period = 0.0001;
constexpr double between_planned_shots = 0.1;
constexpr int longest_plan = 400; // rounds; a cascade that never ends would keep the player waiting for ever

bool isReadySpecial(const pCombat& board, Cell cell)
{
	return CheckIsSpecial(board.array[cell]) && CheckIsEliminateEliment(board, cell);
}

// From the top right corner, row by row.
std::vector<Cell> specialsInFiringOrder(const pCombat& board, bool under_covers_too)
{
	std::vector<Cell> specials;
	for (auto cell = all_cells.rbegin(); cell != all_cells.rend(); ++cell)
		if (isReadySpecial(board, *cell) &&
			(under_covers_too || !board.buffData.has(*cell, pBuffer_TYPE_Freeze)))
			specials.push_back(*cell);
	return specials;
}

// A colour bomb that finds no colour to take just goes.
SubSetPtr fire(pCombat& board, Cell cell)
{
	const SubSetPtr match = fireSpecial(board, cell, board.array[cell]);
	return match ? match : getOneElements(board, cell);
}

bool processOneSpeciallyElements(pCombat& board)
{
	for (const Cell cell : specialsInFiringOrder(board, false))
	{
		ClearCacheTable(board);
		clearClaims(board);
		fire(board, cell);
		return eliminateAllCryStalNodeInfos(board);
	}
	return false;
}

// --- Leftover moves.

bool checkCanStepAward(const pCombat& board, Cell cell)
{
	return CheckIsEliminateEliment(board, cell, {.normalOnly = true}) &&
		!CheckIsSuperUse(board.array[cell]) && !board.buffData.has(cell, pType_Barrier_CNFill);
}

CellSet drawMeteorTargets(const pCombat& board, int moves)
{
	CellSet free;
	for (const Cell cell : all_cells)
		if (checkCanStepAward(board, cell))
			free.add(cell);
	CellSet chosen;
	for (int i = 0; i < moves && !free.empty(); ++i)
	{
		const Cell cell = free.nth(randomUpTo(free.count()) - 1);
		free.remove(cell);
		chosen.add(cell);
	}
	return chosen;
}

void fireMeteorStripes(pCombat& board)
{
	board.eliminateStep = 0;
	board.attempt.stepRewardEnd = true;
	if (isPlannedFirst(board))
		pushAniToManageQueue(board);
	else if (!AutoEliminateElement(board))
		animationActionEnd(board);
}

void meteorsHaveLanded(pCombat& board, int moves_left)
{
	showMeteorBanner(false);
	const auto fire = [&board] { fireMeteorStripes(board); };
	if (isPlannedFirst(board))
	{
		setlastGameStep(moves_left, false);
		newAutoEliminateElement(board, plan_period, fire);
		return;
	}
	setlastGameStep(0, false);
	board.attempt.stepAward = false;
	after(before_firing, attemptLifetime(), fire);
}

void gameEndstepsAward(pCombat& board, int moves)
{
	board.lastStep = moves;
	const CellSet targets = drawMeteorTargets(board, moves);
	if (targets.empty())
		return PgameEnd(true);

	board.attempt.stepAward = !isPlannedFirst(board);
	after(before_first_meteor, attemptLifetime(), [] { showMeteorBanner(true); });
	int k = 0;
	for (const Cell cell : targets)
	{
		const int base = randomUpTo(2) == 1 ? TYPE_ELEMINATE_4_ROW : TYPE_ELEMINATE_4_COL;
		board.array[cell] = colourOf(board.array[cell]) + base;
		const bool last = ++k == targets.count();
		const int moves_left = moves - k;
		const auto arrives = [=, &board]
		{
			gui17_RefreshScore(meteor_points); // at once, and once more when the sparks reach the meter
			earnPoints(meteor_points, cell);
			setlastGameStep(moves_left + 1, false);
			showPiece(board, board.cells[cell]);
			battlePlaySound(
				sound_effect, base == TYPE_ELEMINATE_4_ROW ? "QV_BTstrengthen1.mp3" : "QV_BTstrengthen2.mp3");
			if (last)
				after(after_meteor, attemptLifetime(), [=, &board] { meteorsHaveLanded(board, moves_left); });
		};
		after(before_first_meteor + (k - 1) * between_meteors, attemptLifetime(),
			[=, &board]
			{
				++board.step;
				battlePlaySound(sound_effect, "QV_BTaerolite.mp3");
				playMeteor(cell, arrives);
			});
	}
}

void processStepAward(pCombat& board)
{
	const int moves = board.attempt.gateStep ? *board.attempt.gateStep - board.step : 0;
	if (moves > 0)
		gameEndstepsAward(board, moves);
	else
		PgameEnd(true);
}

// --- The banner, once in an attempt.

void goOnAfterBanner(pCombat& board, bool specials_left)
{
	closeEnJoyTime(
		[&board, specials_left]
		{
			board.eliminateStep = 0;
			if (!specials_left)
				return processStepAward(board);
			if (isPlannedFirst(board))
				return pushAniToManageQueue(board);
			if (!AutoEliminateElement(board))
				processStepAward(board);
		});
}

void bannerWasShown(pCombat& board)
{
	const bool specials_left = getCountSpeciallyElements(board) > 0;
	const auto goOn = [&board, specials_left] { goOnAfterBanner(board, specials_left); };
	if (specials_left && isPlannedFirst(board))
		newAutoEliminateElement(board, plan_period, goOn);
	else
		goOn();
}

// --- Planning all shots before the first is seen. Each round stops three times, so that no frame is long.

Routine planShots(pCombat& board, int first_round)
{
	for (int round = first_round; round <= longest_plan; ++round)
	{
		co_await Co_thread::co_suspend(round);
		ClearCacheTable(board);
		clearClaims(board);
		int shots = 0;
		for (const Cell cell : specialsInFiringOrder(board, true))
			fire(board, cell)->delayerTime = between_planned_shots * shots++;
		if (shots == 0 && !EliminateElement(board))
			co_return;

		destroySet& pass = convertAndHit(board);
		co_await Co_thread::co_suspend();
		refillModel(board);
		co_await Co_thread::co_suspend();
		buildFalls(board, pass);
		board.aniManageQueue.pushQueue(&pass);
	}
}
}

void processEnjoyTime(pCombat& board)
{
	if (board.attempt.passCdTipShow)
	{
		board.eliminateStep = 0;
		processStepAward(board);
		return;
	}
	board.attempt.passCdTipShow = true;
	after(before_banner, attemptLifetime(),
		[&board]
		{
			canceTipStandby();
			cancelTopBarStandby();
			pveEnJoyTime([&board] { bannerWasShown(board); });
		});
}

bool AutoEliminateElement(pCombat& board)
{
	board.automaticEliminating = true;
	return !board.attempt.stepAward && processOneSpeciallyElements(board);
}

void processElementAutomaicEliminate(pCombat& board)
{
	if (board.automaticEliminating && !board.attempt.stepAward)
		processOneSpeciallyElements(board);
}

int getCountSpeciallyElements(const pCombat& board)
{
	return static_cast<int>(specialsInFiringOrder(board, false).size());
}

void newAutoEliminateElement(pCombat& board, double period, std::function<void()> then)
{
	constexpr int first_round = 1;
	board.coroutine = Co_thread::co_create([&board](int) { return planShots(board, first_round); }).first;
	const auto timer = std::make_shared<StepId>();
	*timer = every(period, attemptLifetime(),
		[&board, timer, then]
		{
			const std::optional<int> answer = Co_thread::co_resume(board.coroutine);
			if (answer && *answer != THREAD_END)
				return;
			board.coroutine = nullptr;
			cancelStep(*timer);
			then();
		});
}
