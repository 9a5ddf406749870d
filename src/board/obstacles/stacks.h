// Rabbits and UFOs climb their columns, and those that stand on one another climb together.
#pragma once

#include "board/obstacles/targets.h"
#include "board/passages.h"
#include "board/pieces.h"

#include <vector>

using Stack = std::vector<Cell>; // the lowest first

// Column by column, from the bottom up.
template <class Climbs>
std::vector<Stack> stacksWhere(Climbs climbs)
{
	std::vector<Stack> stacks;
	for (const Cell cell : cellsWhere(climbs))
	{
		if (stacks.empty() || stacks.back().back() != cell.below())
			stacks.emplace_back();
		stacks.back().push_back(cell);
	}
	return stacks;
}

// A piece lies there, and nothing holds it.
inline bool givesWay(const pCombat& board, Cell cell)
{
	return CheckIsEliminateEliment(board, cell) && !checkShellMove(board, cell, cell);
}

// The topmost goes to `to`, the others follow by one row, and the piece that was passed ends below them all.
// Gives the climbers' moves.
inline std::vector<PieceMove> climb(pCombat& board, const Stack& stack, Cell to)
{
	std::vector<PieceMove> moves;
	for (auto from = stack.rbegin(); from != stack.rend(); to = *from++)
	{
		swapPieces(board, *from, to);
		moves.push_back({*from, to});
	}
	return moves;
}
