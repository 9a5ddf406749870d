#include "board/obstacles/swallow_monster.h"

#include "board/attempt.h"
#include "board/obstacles/targets.h"
#include "board/pieces.h"
#include "core/steps.h"

namespace
{
constexpr double meal_seconds = 1.51;
constexpr int no_more_come = -1; // as `currentstep`, until one is beaten

std::vector<Cell> getCanSwallowElements(const pCombat& board)
{
	return cellsWhere(
		[&](Cell cell)
		{
			return cell.row <= board.colMaxRow[cell.col] &&
				CheckIsEliminateEliment(board, cell, {.plainOnly = true}) &&
				!board.buffData.has(cell, pBuffer_TYPE_Freeze) && carriesNothing(board, cell);
		});
}

// It sits out the turn of its hit and the next one.
void recover(pCombat& board, Layer& layer)
{
	SwallowMonster& monster = layer.info.of<SwallowMonster>();
	if (monster.lastState == swallow_monster_awake)
	{
		monster.lastState = monster.state;
		return;
	}
	monster.state = monster.lastState = swallow_monster_awake;
	refreshSwallowMonsterAnimateion(layer, board.cells[layer.cell()]);
}

void swallow(pCombat& board, Cell from)
{
	std::vector<Cell> edible = getCanSwallowElements(board);
	const std::optional<Cell> target = drawOut(edible);
	if (!target)
		return;
	const Handle<Node> eaten = board.cells[*target].node;
	removePiece(board, *target);
	movePiece(board, from, *target);
	playMonsterSwallowAnimation(board.cells[*target], from, eaten);
}

// False when none of them was awake.
bool letMonstersEat(pCombat& board)
{
	bool hungry = false;
	for (const LayerPtr& monster : board.buffData.all(pTYPE_JUMP_MONSTER3))
	{
		if (isSwallowMonsterDazed(*monster))
		{
			recover(board, *monster);
			continue;
		}
		hungry = true;
		swallow(board, monster->cell());
	}
	return hungry;
}

void endMeal(pCombat& board, const NextPhase& next)
{
	SwallowMonster& settings = *board.mechanics.of<SwallowMonsters>().JumperMonster3Info;
	if (settings.currentstep > 0 && board.buffData.cellsWith({pTYPE_JUMP_MONSTER3}).count() >= settings.count)
		settings.currentstep = no_more_come;
	resolveRunsAndHolesOr(board, next);
}
}

void processSwallowMonsters(pCombat& board, NextPhase next)
{
	if (!board.mechanics.of<SwallowMonsters>().JumperMonster3Info)
		return next();
	if (takesTurnOfMove(board, "processSwallowMonsters") && letMonstersEat(board))
		after(meal_seconds, attemptLifetime(), [&board, next] { endMeal(board, next); });
	else
		endMeal(board, next);
}

LayerInfo readSwallowMonster(const Field& field)
{
	SwallowMonster monster;
	monster.count = field["count"].atLeast(0);
	if (field["range"].given())
		monster.range = field["range"].atLeast(0);
	for (const Field& col : field["cols"].list())
		monster.cols.push_back(col.between(1, pMaxCol));
	return monster;
}

void prepareSwallowMonster(pCombat& board, Layer& monster)
{
	auto& settings = board.mechanics.of<SwallowMonsters>().JumperMonster3Info;
	if (!settings)
		settings = monster.info.of<SwallowMonster>();
}

HitResult hitSwallowMonster(Layer& monster)
{
	++monster.info.of<SwallowMonster>().state;
	return isSwallowMonsterBeaten(monster) ? HitResult::removed : HitResult::shown;
}

bool isSwallowMonsterDazed(const Layer& monster)
{
	return monster.info.of<SwallowMonster>().state == swallow_monster_dazed;
}

bool isSwallowMonsterBeaten(const Layer& monster)
{
	return monster.info.of<SwallowMonster>().state > swallow_monster_dazed;
}
