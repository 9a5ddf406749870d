#include "board/obstacles/ufo.h"

#include "board/attempt.h"
#include "board/level.h"
#include "board/obstacles/stacks.h"
#include "core/steps.h"

#include <algorithm>

namespace
{
constexpr double rise_seconds = 1;
constexpr int most_passed = 1; // cells that do not give way, walls apart

bool isUFO(const pCombat& board, Cell cell)
{
	return board.array[cell] == pTYPE_Element_UFO;
}

std::map<int, const LayerInfo*> startUFOs(const MapRecord& level)
{
	std::map<int, const LayerInfo*> ufos;
	for (const auto& [key, layers] : level.pBuffData)
		for (const StartLayer& layer : layers)
			if (layer.type == pTYPE_Element_UFO)
				ufos[key] = &layer.info;
	return ufos;
}

// Those that the goal brings in later make for the same rows as the level's first one.
void welcomeNewUFOs(pCombat& board)
{
	const MapRecord& level = *board.mapCondition;
	if (level.goalMode != PVEPlayModelToy || level.passCondition.front().type != pTYPE_Element_UFO)
		return;
	for (const Cell cell : all_cells)
		if (isUFO(board, cell) && !board.buffData.has(cell, pTYPE_Element_UFO))
			board.buffData.insert(cell.key(), pTYPE_Element_UFO, *startUFOs(level).begin()->second);
}

std::optional<Cell> placeToRiseTo(const pCombat& board, Cell ufo)
{
	int passed = 0;
	for (Cell cell = ufo.above(); cell.row <= board.colMaxRow[cell.col]; cell = cell.above())
	{
		if (givesWay(board, cell))
			return cell;
		if (!board.buffData.has(cell, {pTYPE_WALL, pTYPE_HELL}) && ++passed > most_passed)
			break;
	}
	return {};
}

void processSetElementUFO(pCombat& board, Done risen)
{
	for (const Stack& ufos : stacksWhere([&](Cell cell) { return isUFO(board, cell); }))
		if (const std::optional<Cell> to = placeToRiseTo(board, ufos.back()))
		{
			for (const PieceMove& move : climb(board, ufos, *to))
				elementUFOMoveUp(board.cells[move.to], move.from);
			elementUFONormalMoveDown(board.cells[ufos.front()], *to);
		}
	after(rise_seconds, attemptLifetime(), std::move(risen));
}

void rise(pCombat& board, const NextPhase& next)
{
	for (const LayerPtr& ufo : board.buffData.all(pTYPE_Element_UFO))
		if (rowsToTarget(*ufo) <= 0)
			return UFOHasToEnd(board.cells[ufo->cell()], [] { PgameEnd(false, Runaway::sky_lantern); });
	processSetElementUFO(board, [&board, next] { resolveRunsOr(board, next); });
}
}

int rowsToTarget(const Layer& ufo)
{
	const std::vector<int>& rows = ufo.info.of<UFO>().points;
	return (rows.empty() ? pMaxRow : rows[ufo.col - 1]) - ufo.row;
}

void processElementUFO(pCombat& board, NextPhase next)
{
	const bool their_turn = takesTurnOfMove(board, "processElementUFO");
	welcomeNewUFOs(board);
	if (!board.buffData.any(pTYPE_Element_UFO))
		return next();
	moveUFOToRightPlace(board.buffData.all(pTYPE_Element_UFO),
		[&board, their_turn, next] { their_turn ? rise(board, next) : next(); });
}

LayerInfo readUFO(const Field& field)
{
	UFO ufo;
	for (const Field& row : field["points"].list())
		ufo.points.push_back(row.between(1, pMaxRow));
	if (ufo.points.size() != pMaxCol)
		field["points"].refuse("expected a target row for each column");
	return ufo;
}

void checkUFOGoal(const Field& goals, const MapRecord& level)
{
	for (const GoalEntry& goal : level.passCondition)
	{
		if (goal.type != pTYPE_Element_UFO)
			continue;
		if (level.goalMode != PVEPlayModelToy || &goal != &level.passCondition.front())
			goals.refuse("UFOs are the first goal of a toy level");
		std::set<int> cells;
		for (const auto& [key, ufo] : startUFOs(level))
			cells.insert(key);
		if (cells.empty() || cells != std::set<int>(goal.position.begin(), goal.position.end()))
			goals.refuse("position names the cells that have a UFO layer");
	}
}
