#include "board/obstacles/disguise.h"

#include "board/attempt.h"
#include "board/level.h"
#include "board/obstacles/targets.h"
#include "board/runs.h"
#include "core/steps.h"

#include <algorithm>
#include <utility>

namespace
{
constexpr double change_seconds = 1;
constexpr int most_redraws = 30;

std::vector<int> animalsOfPool(const NewPieces& pool)
{
	std::vector<int> colours = pool.randomElimimateSets;
	colours.resize(std::min<std::size_t>(colours.size(), pool.randomNum));
	std::erase_if(colours, [](int code) { return !isAnimal(code); });
	return colours;
}

bool redrawTogether(pCombat& board, const std::vector<Cell>& disguised, const std::vector<int>& colours)
{
	for (int tries = 0; tries < most_redraws; ++tries)
	{
		for (const Cell cell : disguised)
			board.array[cell] = colours[randomUpTo(static_cast<int>(colours.size())) - 1];
		if (!hasRun(board))
			return true;
	}
	return false;
}

// Many disguises and few colours hardly ever fit by luck. The old colours do, and each step keeps it so.
void redrawOneByOne(pCombat& board, const std::vector<Cell>& disguised, const std::vector<int>& colours)
{
	for (const Cell cell : disguised)
		board.array[cell] = board.cells[cell].iconIndex;
	for (const Cell cell : disguised)
	{
		std::vector<int> fitting;
		for (const int colour : colours)
		{
			board.array[cell] = colour;
			if (!hasRun(board))
				fitting.push_back(colour);
		}
		board.array[cell] = drawOut(fitting).value_or(board.cells[cell].iconIndex);
	}
}
}

void dropUnfitDisguise(nodeInfo& piece)
{
	piece.isDisguise = piece.isDisguise && isAnimal(piece.iconIndex);
}

void processDisguise(pCombat& board, NextPhase next)
{
	if (!board.mapCondition->disguiseInfo && !board.mapCondition->isCloudLevel())
		return next();
	const std::vector<Cell> disguised =
		cellsWhere([&](Cell cell) { return board.cells[cell].isDisguise && isAnimal(board.array[cell]); });
	const std::vector<int> colours = animalsOfPool(board.pool);
	if (disguised.empty() || colours.empty())
		return next();

	if (!redrawTogether(board, disguised, colours))
		redrawOneByOne(board, disguised, colours);
	for (const Cell cell : disguised)
	{
		nodeInfo& piece = board.cells[cell];
		playDisguiseAnimation(piece, std::exchange(piece.iconIndex, board.array[cell]));
	}
	after(change_seconds, attemptLifetime(), std::move(next));
}
