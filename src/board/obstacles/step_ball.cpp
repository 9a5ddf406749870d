#include "board/obstacles/step_ball.h"

#include "board/effects.h"
#include "board/obstacles/targets.h"
#include "board/pieces.h"
#include "board/runs.h"

namespace
{
bool countsDown(const nodeInfo& piece)
{
	return piece.subType == pTYPE_Element_Ball_Step && piece.subStep >= 0;
}
}

void processBallStepInfo(pCombat& board, NextPhase next)
{
	const std::vector<Cell> balls = cellsWhere([&](Cell cell) { return countsDown(board.cells[cell]); });
	if (balls.empty())
		return next();
	ClearCacheTable(board);
	clearClaims(board);
	for (const Cell cell : balls)
	{
		nodeInfo& ball = board.cells[cell];
		const bool runs_out = ball.subStep <= 1;
		if (runs_out && board.buffData.has(cell, riders_on_animals)) // its rider holds it together
			continue;
		ball.subStep = runs_out ? 0 : ball.subStep - 1;
		showStepBallCount(ball);
		if (runs_out)
			getOneElements(board, cell);
	}
	if (board.cacheTable.empty())
		next();
	else
		resolveHolesOr(board, next);
}
