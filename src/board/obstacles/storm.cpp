#include "board/obstacles/storm.h"

#include "board/attempt.h"
#include "board/level.h"
#include "board/obstacles/targets.h"
#include "core/steps.h"

namespace
{
constexpr double calm_seconds = 0.3; // after the strike

// A frozen piece is spared by every storm: its cover would be left over nothing.
bool canBeStruck(const pCombat& board, Cell cell)
{
	return cell.row <= board.colMaxRow[cell.col] &&
		CheckIsEliminateEliment(board, cell, {.plainOnly = true}) && carriesNothing(board, cell) &&
		!board.buffData.has(cell, pBuffer_TYPE_Freeze);
}

// Every column is struck alike, so the cells of a short one are struck more often.
Cell drawStruckCell(const pCombat& board, const std::vector<Cell>& cells)
{
	const auto weight = [&](Cell cell) { return 1.0 / board.colMaxRow[cell.col]; };
	double total = 0;
	for (const Cell cell : cells)
		total += weight(cell);
	double rest = total * randomFraction();
	for (const Cell cell : cells)
		if ((rest -= weight(cell)) < 0)
			return cell;
	return cells.back();
}

void strike(pCombat& board, const StormSettings& storm)
{
	std::vector<Cell> cells = cellsWhere([&](Cell cell) { return canBeStruck(board, cell); });
	for (int struck = 0; struck < storm.count && !cells.empty(); ++struck)
	{
		const Cell cell = drawStruckCell(board, cells);
		std::erase(cells, cell);
		if (storm.type != pBuffer_TYPE_Freeze)
		{
			removePieceView(board.cells[cell]);
			removePiece(board, cell);
		}
		playStormStrike(*board.buffData.insert(cell.key(), storm.type));
	}
}
}

bool checkRandomStormType(const pCombat& board)
{
	const auto& storm = board.mapCondition->randomStorm;
	return storm && board.step > 0 && board.step % storm->step == 0;
}

void randomStorm(pCombat& board, NextPhase next)
{
	if (!checkRandomStormType(board))
		return next();
	pveRandomEffect(board.mapCondition->randomStorm->type,
		[&board, next]
		{
			strike(board, *board.mapCondition->randomStorm);
			after(calm_seconds, attemptLifetime(), next);
		});
}

StormSettings readStorm(const Field& field)
{
	return {field["type"].oneOf({pTYPE_Element_Barrier, pBuffer_TYPE_Freeze, pBuffer_TYPE_IceCube}),
		field["step"].atLeast(1), field["count"].atLeast(1)};
}
