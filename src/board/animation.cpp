#include "board/animation.h"

#include "board/attempt.h"
#include "board/colours.h"
#include "board/eggs.h"
#include "board/game.h"
#include "board/level.h"
#include "board/level_end.h"
#include "board/obstacles/disguise.h"
#include "board/obstacles/locked_door.h"
#include "board/obstacles/rabbit.h"
#include "board/obstacles/step_ball.h"
#include "board/obstacles/swallow_monster.h"
#include "board/turn_end.h"
#include "board/view.h"
#include "core/chance.h"
#include "core/log.h"
#include "core/steps.h"

#include <algorithm>
#include <cmath>

namespace
{
constexpr double next_special_after = 0.3; // special pieces that fire by themselves follow each other
constexpr double ring_delay = 0.1;         // two colour bombs clear the board from its centre outwards
constexpr int toy_points = 10000;
constexpr double plan_period_one_bomb = 0.001;
constexpr double plan_period_two_bombs = 0.01;
constexpr double before_plan_of_two_bombs = 0.33; // the outline shows first

void wake(pCombat& board);
void startAction(pCombat& board, matchAction& action);

// --- One cell clears.

void endAction(pCombat& board, matchAction& action)
{
	action.finished = true;
	destroySet& set = *action.action;
	if (!std::all_of(set.set.begin(), set.set.end(), [](const auto& other) { return other->finished; }))
		return;
	set.finished = true;
	--board.playing;
	wake(board);
}

void endCell(pCombat& board, subAction& part)
{
	nodeInfo& cell = board.cells[part.cell()];
	if (part.eliminateType == PVEANIMATE_ELIMINATE)
		setNodeInfoNothing(cell);
	if (part.uncovered)
	{
		cell.iconIndex = part.uncovered;
		createPVECrystalView(cell);
	}
	for (const layerHit& hit : part.buff)
		if (hit.code == pTYPE_JUMP_MONSTER3 && hit.barrier && isSwallowMonsterBeaten(*hit.barrier))
		{
			removePieceView(cell); // the monster was the cell's piece
			setNodeInfoNothing(cell);
		}
	cell.destorying = false;
	part.finished = true;

	const auto& parts = part.action->list;
	if (std::all_of(parts.begin(), parts.end(), [](const auto& other) { return other.second->finished; }))
		endAction(board, *part.action);
}

// What a piece gives when it goes: a booster, moves, a rabbit that comes back.
void collectExtras(pCombat& board, const nodeInfo& cell)
{
	if (cell.tempItem || cell.eggFlag == egg_with_booster)
		giveTempItem(cell.tempItem, cell.cell());
	if (cell.eggFlag == egg_with_ball)
		board.pool.eggBallCells.push_back(cell.cell());
	if (cell.subType == pTYPE_Element_Rabbit && cell.isMust)
		board.mechanics.of<Rabbits>().reliveElementRabbit.push_back(cell);
	if (cell.subType == pTYPE_Element_Ball_Step && cell.subStep != 0 && !board.attempt.PassCondition &&
		board.attempt.gateStep)
	{
		*board.attempt.gateStep += cell.award;
		PVEBombAddStepAnimation(cell.cell(),
			[&board]
			{
				if (!board.attempt.PassCondition)
					setlastGameStep(*board.attempt.gateStep - board.step, true);
			});
	}
}

// Not counted earlier: while the match was worked out, the cell could still show another piece.
void countRabbit(subAction& part)
{
	const Counted counted = pveRecorElementZ(pTYPE_Element_Rabbit);
	if (!counted.found)
		return;
	if (part.pCRecord || part.uncovered) // no flight of its own will redraw the counter
		return refreshPVERecorElementZ(*counted.record);
	part.willMoveto = true;
	part.pCRecord = counted.record;
}

// The piece goes, or turns into a special one, which keeps nothing of it but its picture for now.
void takeLeave(pCombat& board, subAction& part, nodeInfo& cell)
{
	if (cell.subType == pTYPE_Element_Rabbit)
		countRabbit(part);
	collectExtras(board, cell);
	if (part.eliminateType == PVEANIMATE_ELIMINATE)
		return;
	const Handle<Node> node = cell.node;
	setNodeInfoNothing(cell);
	cell.node = node;
	cell.iconIndex = part.uncovered ? part.uncovered : part.value;
}

void clearCell(pCombat& board, subAction& part)
{
	// A special piece goes off together with its cell.
	if (matchAction* fired = std::exchange(part.TriggerAction, nullptr))
	{
		after(0, attemptLifetime(),
			[&board, &part, fired]
			{
				clearCell(board, part);
				startAction(board, *fired);
			});
		return;
	}

	nodeInfo& cell = board.cells[part.cell()];
	cell.destorying = true;
	cell.animateQueue.popQueue();
	earnPoints(part.score, part.cell());

	const auto pictureEnds = [&board, &part]
	{
		if (--part.waitsFor == 0)
			endCell(board, part);
	};
	const bool changes_piece = part.eliminateType != PVEANIMATE_NONE;
	part.waitsFor = std::max(1, (part.buff.empty() ? 0 : 1) + (changes_piece ? 1 : 0));
	if (changes_piece || part.uncovered)
		takeLeave(board, part, cell);
	if (changes_piece)
		destoryPveNodeInfo(part, cell, pictureEnds);
	if (!part.buff.empty())
	{
		for (const layerHit& hit : part.buff)
			if (hit.code == pTYPE_Locked_Door && hit.barrier)
				openLockedDoor(board, hit.barrier);
		destoryPVEBarriers(part.buff, pictureEnds);
	}
	else if (!changes_piece)
	{
		after(0, attemptLifetime(), pictureEnds);
	}
}

// --- One match plays.

void clearCells(pCombat& board, matchAction& action)
{
	if (action.list.empty())
		return endAction(board, action);
	for (const auto& [key, part] : action.list)
		clearCell(board, *part);
}

void clearRingByRing(pCombat& board, matchAction& action)
{
	if (action.list.empty())
		return endAction(board, action);
	for (const auto& [key, part] : action.list)
	{
		const double from_centre = std::max(std::abs(part->row - 4.5), std::abs(part->col - 4.5)) - 0.5;
		after(ring_delay * from_centre, attemptLifetime(),
			[&board, cleared = part.get()] { clearCell(board, *cleared); });
	}
}

void redrawGoal(int kind)
{
	if (GoalRecord* goal = getTopTargetItem(kind))
		refreshPVERecorElementZ(*goal);
}

void stepSoundLadder(pCombat& board)
{
	++board.eliminateNormalSoundStep;
	playElminiateSound(board);
}

void pCombatUseNormalDestory(pCombat& board, matchAction& action)
{
	if (action.list.empty())
	{
		after(0, attemptLifetime(), [&board, &action] { endAction(board, action); });
		return;
	}
	if (!action.isSetOff() && !std::exchange(action.action->soundPlays, true))
		stepSoundLadder(board);
	clearCells(board, action);
}

void pCombatUseBendDestoryAction(pCombat& board, matchAction& action)
{
	const auto clear = [&board, &action] { clearCells(board, action); };
	if (action.eoeType == EOEliminatType_4_USEBEND)
	{
		battlePlaySound(sound_effect, "QV_remove2.mp3");
		showPVEBendAnimation(action, clear);
		return;
	}
	if (action.eoeType == EOEliminatTypeLTL)
	{
		showPVEChangeBendAnimation(action,
			[clear]
			{
				battlePlaySound(sound_effect, "QV_remove2.mp3");
				clear();
			});
		return;
	}
	std::vector<LineEffect> lines;
	const bool columns = action.minRow == 0 && action.maxRow == pMaxRow;
	const int first = std::max(1, columns ? action.minCol : action.minRow);
	const int last = std::min(pMaxRow, columns ? action.maxCol : action.maxRow);
	for (int line = first; line <= last; ++line)
		lines.push_back({columns ? Cell{action.row, line} : Cell{line, action.col}, columns});
	redrawGoal(pTYPE_EOEliminatType4TL);
	showPVEBendTo4Animation(lines, clear);
}

void pCombatUseRCDestoryAction(pCombat& board, matchAction& action)
{
	const auto clear = [&board, &action] { clearCells(board, action); };
	if (action.eoeType == EOEliminatType4T4)
		showPVERainbowAnimation({action.partner(), CheckIs4ColUse(action.nextValue)});
	const bool column = action.eoeType == EOEliminatType4T4 ? CheckIs4ColUse(action.value)
															: action.eoeType == EOEliminatType_4_USECOL;
	showPVERainbowAnimation({action.anchor(), column}, clear);
}

void playTwoBombs(pCombat& board, matchAction& action)
{
	battlePlaySound(sound_effect, "QV_remove4.mp3");
	const bool whole_board = action.row == 0;
	if (!isPlannedFirst(board))
		board.automaticEliminating = true;
	if (whole_board)
	{
		processPVEEffectEliminate5T5Node([&board, &action] { clearRingByRing(board, action); });
		return;
	}
	pve55ElimAroundEffect();
	const auto clear = [&board, &action] { clearCells(board, action); };
	if (!isPlannedFirst(board))
		return clear();
	after(before_plan_of_two_bombs, attemptLifetime(),
		[&board, clear] { newAutoEliminateElement(board, plan_period_two_bombs, clear); });
}

void pCombatUseSuperDestoryAction(pCombat& board, matchAction& action)
{
	if (action.eoeType == EOEliminatType5T5)
		return playTwoBombs(board, action);
	if (action.eoeType == EOEliminatType_5_SUPER)
	{
		battlePlaySound(sound_effect, "QV_remove3.mp3");
		processPVEEffectEliminate5Node(action,
			[&board, &action]
			{
				stepSoundLadder(board);
				clearCells(board, action);
			});
		return;
	}
	battlePlaySound(sound_effect, "QV_cstrengthen4.mp3");
	const auto clear = [&board, &action]
	{
		clearCells(board, action);
		redrawGoal(pTYPE_EOEliminatType4T5);
	};
	if (isPlannedFirst(board))
	{
		processPVEEffectEliminate5T4Node2(
			action, [&board, clear] { newAutoEliminateElement(board, plan_period_one_bomb, clear); });
		return;
	}
	board.automaticEliminating = true;
	processPVEEffectEliminate5T4Node(action, clear);
}

void startAction(pCombat& board, matchAction& action)
{
	const auto inItsTurn = [&](void (*play)(pCombat&, matchAction&))
	{ after(action.delayerTime, attemptLifetime(), [&board, &action, play] { play(board, action); }); };
	switch (action.eoeType)
	{
	case EOEliminatType_4_USEBEND:
	case EOEliminatType4TL:
	case EOEliminatTypeLTL:
		return inItsTurn(pCombatUseBendDestoryAction);
	case EOEliminatType_4_USEROW:
	case EOEliminatType_4_USECOL:
		return inItsTurn(pCombatUseRCDestoryAction);
	case EOEliminatType4T4:
		return pCombatUseRCDestoryAction(board, action);
	case EOEliminatType_5_SUPER:
	case EOEliminatType4T5:
	case EOEliminatTypeLT5:
	case EOEliminatType5T5:
		return inItsTurn(pCombatUseSuperDestoryAction);
	default:
		return pCombatUseNormalDestory(board, action);
	}
}

// --- Sets.

bool mayStart(const pCombat& board, const destroySet& set)
{
	for (const auto& action : set.set)
		for (const auto& [key, part] : action->list)
		{
			const nodeInfo& cell = board.cells[key];
			const CellAnimation* next = cell.animateQueue.topQueue();
			if (!cell.isIdle() || !next || next->destroy != part.get())
				return false;
		}
	return true;
}

void startSet(pCombat& board, destroySet& set)
{
	++board.playing;
	for (const auto& action : set.set)
		if (!action->waitsForTrigger)
			startAction(board, *action);
	if (!isPlannedFirst(board) && board.automaticEliminating)
		after(next_special_after, attemptLifetime(), [&board] { processElementAutomaicEliminate(board); });
}

void startNextSet(pCombat& board)
{
	while (destroySet** next = board.aniManageQueue.topQueue())
	{
		destroySet& set = **next;
		if (!mayStart(board, set))
			return;
		board.aniManageQueue.popQueue();
		if (!set.set.empty())
			return startSet(board, set);
		set.finished = true; // only falls
	}
}

// --- Falls.

bool mayStart(const pCombat& board, const fallAction& fall)
{
	const nodeInfo& target = board.cells[fall.target()];
	const CellAnimation* arrives = target.animateQueue.topQueue();
	if (!fall.refill->finished || !target.isIdle() || !arrives || arrives->fallIn != &fall)
		return false;
	if (fall.isCreate || fall.source() == fall.target())
		return true;
	const nodeInfo& source = board.cells[fall.source()];
	const CellAnimation* leaves = source.animateQueue.topQueue();
	return source.isIdle() && leaves && leaves->leave == &fall;
}

void land(pCombat& board, fallAction& fall)
{
	fall.finished = true;
	--board.falling;
	wake(board);
}

void dropToy(pCombat& board, fallAction& fall)
{
	Handle<Node> toy;
	if (!fall.isCreate)
	{
		toy = board.cells[fall.source()].node;
		setNodeInfoNothing(board.cells[fall.source()]);
	}
	pointsSetOut(toy_points);
	toyDropingAnimation(fall, toy,
		[&board, &fall]
		{
			pointsArrive(toy_points);
			land(board, fall);
		});
}

void becomeNewPiece(pCombat& board, const fallAction& fall, nodeInfo& cell)
{
	setNodeInfoNothing(cell);
	const std::map<int, double>& chances = board.mapCondition->colElemetType;
	if (fall.isEgg)
		cell.eggFlag = drawEggKind(board);
	else if (const auto disguise = chances.find(cell.cell().key()); disguise != chances.end())
		cell.isDisguise = randomFraction() < disguise->second;
}

void startFall(pCombat& board, fallAction& fall)
{
	++board.falling;
	nodeInfo& target = board.cells[fall.target()];
	target.animateQueue.popQueue();
	const bool moves = !fall.isCreate && fall.source() != fall.target();
	if (moves)
		board.cells[fall.source()].animateQueue.popQueue();
	if (fall.istoy)
		return dropToy(board, fall);

	target.executing = true;
	if (fall.isCreate)
		becomeNewPiece(board, fall, target);
	else if (moves)
		copyNodeInfoDetail(target, board.cells[fall.source()]);
	target.iconIndex = fall.iconIndex;
	dropUnfitDisguise(target);
	handOverEggBall(board, target);
	PvedownMovingNodeInfo(fall, target,
		[&board, &fall]
		{
			board.cells[fall.target()].executing = false;
			land(board, fall);
		});
}

bool startFalls(pCombat& board)
{
	bool started = false;
	for (int col = 1; col <= pMaxCol; ++col)
	{
		Queue<fallAction*>& waiting = board.colManageQueue[col].waiting;
		while (waiting.topQueue() && mayStart(board, **waiting.topQueue()))
		{
			startFall(board, **waiting.popQueue());
			started = true;
		}
	}
	return started;
}

// --- Rest.

bool isAtRest(const pCombat& board)
{
	return board.playing == 0 && board.falling == 0 && board.aniManageQueue.empty();
}

// Nothing moves, yet cells wait for something. That must not happen; if it does, the player goes on with the
// board as it is in truth.
void forceRest(pCombat& board)
{
	bool stuck = false;
	for (const Cell place : all_cells)
	{
		nodeInfo& cell = board.cells[place];
		stuck = stuck || cell.isBusy();
		cell.animateQueue.clear();
		cell.executing = cell.destorying = false;
	}
	if (!stuck)
		return;
	logerror("the board had come to a standstill on level", board.wayPoint);
	for (auto& column : board.colManageQueue)
		column.waiting.clear();
	for (const Cell place : all_cells)
		showPiece(board, board.cells[place]);
}

void wake(pCombat& board)
{
	startNextSet(board);
	while (startFalls(board))
		;
	if (!isAtRest(board) || board.turnEndWaits)
		return;
	board.turnEndWaits = true;
	after(0, attemptLifetime(),
		[&board]
		{
			board.turnEndWaits = false;
			if (!isAtRest(board))
				return;
			forceRest(board);
			animationActionEnd(board);
		});
}

// --- How long a piece falls.

double fallDistance(const pCombat& board, const fallAction& fall)
{
	double cells = fall.istoy ? 1 : 0;
	for (int i = fall.path.currentIndex; i > 1; --i)
	{
		const MovePath::Step& from = fall.path.getRolColAt(i);
		const MovePath::Step& to = fall.path.getRolColAt(i - 1);
		const auto portal = board.refill.portalsIn.find(from.key());
		if (portal != board.refill.portalsIn.end() && portal->second == to.key())
			cells += 2; // one down out of sight, one down into it
		else if (from.col != to.col)
			cells += std::abs(from.row - to.row - 1 + std::sqrt(2.0));
		else
			cells += std::abs(from.row - to.row);
	}
	return cells * CommonGameData.boxHeight;
}

// Points a second: a long fall is fast, the longest a little calmer.
double fallSpeed(double distance)
{
	constexpr double speeds[] = {185, 185, 205, 255, 265, 280, 320, 345, 365, 335};
	const double cells = distance / CommonGameData.boxHeight + 1e-9;
	return speeds[std::clamp(static_cast<int>(cells), 0, 9)];
}
}

void pushAniToManageQueue(pCombat& board, destroySet* set)
{
	if (set)
		board.aniManageQueue.pushQueue(set);
	wake(board);
}

void pushColQueueAction(pCombat& board, fallAction& fall, int column)
{
	pCombat::ColumnFalls& queue = board.colManageQueue[column];
	fall.distance = fallDistance(board, fall);
	fall.duringTime = fall.distance / fallSpeed(fall.distance);
	queue.maxTime = std::max(queue.maxTime, fall.duringTime); // no piece overtakes an earlier one
	fall.speed = queue.maxTime > 0 ? fall.distance / queue.maxTime : 0;

	queue.waiting.pushQueue(&fall);
	board.cells[fall.target()].animateQueue.pushQueue({.fallIn = &fall});
	if (!fall.isCreate && fall.source() != fall.target())
		board.cells[fall.source()].animateQueue.pushQueue({.leave = &fall});
}

bool isPlannedFirst(const pCombat& board)
{
	return board.calculateType != ElimCalculateDefalut;
}

void playElminiateSound(pCombat& board)
{
	static constexpr const char* ladder[] = {"QV_removeA8.mp3", "QV_removeA1.mp3", "QV_removeA2.mp3",
		"QV_removeA3.mp3", "QV_removeA4.mp3", "QV_removeA5.mp3", "QV_removeA6.mp3", "QV_removeA7.mp3"};
	static constexpr const char* cheers[] = {"QV_yeah1.mp3", "QV_yeah2.mp3", "QV_yeah3.mp3"};
	const int step = board.eliminateNormalSoundStep % 8;
	battlePlaySound(sound_effect, ladder[step]);
	if (step >= 3 && step <= 5 && !board.attempt.stepRewardEnd)
		battlePlaySound(sound_effect, cheers[step - 3]);
}
