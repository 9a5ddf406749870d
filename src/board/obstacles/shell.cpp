#include "board/obstacles/shell.h"

#include "board/attempt.h"
#include "board/obstacles/targets.h"
#include "core/steps.h"

namespace
{
constexpr double opening_seconds = 1;
}

void processShell(pCombat& board, NextPhase next)
{
	int& last_turn = board.mechanics.of<Shells>().shellStep;
	if (last_turn >= board.step)
		return next();
	last_turn = board.step;

	bool opened = false;
	for (const Cell cell :
		cellsWhere([&](Cell at) { return board.cells[at].subType == pTYPE_Element_Shell; }))
	{
		nodeInfo& shell = board.cells[cell];
		opened = opened || shell.subState > 0;
		shell.subState = shell.subState > 0 ? 0 : 1;
		playShellTurn(shell);
	}
	if (!opened)
		return next();
	resolveRunsOr(board, [&] { after(opening_seconds, attemptLifetime(), next); });
}
