#include "board/obstacles/bomb_barrier.h"

#include "board/attempt.h"
#include "board/level.h"
#include "board/obstacles/scatter.h"
#include "board/obstacles/targets.h"
#include "board/view.h"
#include "core/steps.h"

namespace
{
constexpr double covers_after = 0.6;
constexpr double hands_on_after = 0.7;

bool holdsBomb(const pCombat& board, Cell cell)
{
	return board.cells[cell].subType == pTYPE_Element_Bomb_Barrier && board.cells[cell].hasPiece();
}

void makePlain(pCombat& board, Cell cell)
{
	removePieceView(board.cells[cell]);
	setNodeInfoNothing(board.cells[cell]);
	showPiece(board, board.cells[cell]);
}

// A bomb that still counts is put out by the cover; whatever else a piece carries would be a loss.
bool canBeCovered(const pCombat& board, Cell cell)
{
	return CheckIsEliminateEliment(board, cell) && (carriesNothing(board, cell) || holdsBomb(board, cell));
}

// Covers one cell more than the level's `num`.
void BombToBarrier(pCombat& board, Cell bomb, CellSet& covered, int code, int num, CellSet exploding)
{
	int count = 0;
	for (const Cell cell : blockAround(bomb))
	{
		if ((cell != bomb && exploding.has(cell)) || covered.has(cell) || !canBeCovered(board, cell))
			continue;
		makePlain(board, cell);
		scatterLayer(board, cell, code);
		covered.add(cell);
		if (++count > num)
			return;
	}
}

void explode(pCombat& board, CellSet exploding)
{
	CellSet covered;
	for (const Cell cell : cellsWhere([&](Cell other) { return exploding.has(other); }))
	{
		const PieceDetails bomb = board.cells[cell];
		makePlain(board, cell);
		BombToBarrier(board, cell, covered, bomb.barrierType, bomb.subTypeCount, exploding);
	}
}
}

void processBombBarrierInfo(pCombat& board, NextPhase next)
{
	const std::vector<Cell> bombs = cellsWhere([&](Cell cell) { return holdsBomb(board, cell); });
	CellSet exploding;
	for (const Cell cell : bombs)
	{
		nodeInfo& bomb = board.cells[cell];
		if (bomb.subStep > 1)
		{
			--bomb.subStep;
			showBombCount(bomb);
			continue;
		}
		exploding.add(cell);
		playBombBurst(bomb);
	}
	if (exploding.empty())
		return next();
	after(covers_after, attemptLifetime(), [&board, exploding] { explode(board, exploding); });
	after(hands_on_after, attemptLifetime(), std::move(next));
}
