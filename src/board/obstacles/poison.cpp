#include "board/obstacles/poison.h"

#include "board/obstacles/targets.h"
#include "board/pieces.h"

#include <array>
#include <utility>

namespace
{
// Plain pieces, stripes, wrapped pieces, colour bombs: the least precious go first.
using Candidates = std::array<std::vector<PoisonTarget>, 4>;

int worthOf(int code)
{
	return CheckIsStripe(code) ? 1 : CheckIsBendUse(code) ? 2 : CheckIsSuperUse(code) ? 3 : 0;
}

// A piece between two sources is entered twice, and is twice as likely to go.
void checkAroundPosion(const pCombat& board, const LayerPtr& source, Candidates& candidates)
{
	const Cell at = source->cell();
	for (const Cell cell : {at.below(), at.left(), at.right(), at.above()})
		if (isFreePiece(board, cell))
			candidates[worthOf(board.array[cell])].push_back({cell, source});
}

std::optional<PoisonTarget> getReadyToPoision(const pCombat& board, int source_code)
{
	Candidates candidates;
	for (const Cell cell : cellsWhere([&](Cell other) { return board.buffData.has(other, source_code); }))
		checkAroundPosion(board, board.buffData.getIsExist(cell.key(), source_code), candidates);
	for (std::vector<PoisonTarget>& list : candidates)
		if (!list.empty())
			return drawOut(list);
	return {};
}

// The frog comes first, unless it would take a special piece while the poison can spread.
std::optional<PoisonTarget> checkChoosePosionWay(const pCombat& board)
{
	const std::optional<PoisonTarget> of_poison = getReadyToPoision(board, pTYPE_Element_Poison);
	const std::optional<PoisonTarget> of_frog = getReadyToPoision(board, pTYPE_Element_PosionFrog);
	return of_frog && (!of_poison || !CheckIsSpecial(board.array[of_frog->cell])) ? of_frog : of_poison;
}

LayerPtr poisonPiece(pCombat& board, Cell cell)
{
	removePieceView(board.cells[cell]);
	removePiece(board, cell);
	return board.buffData.insert(cell.key(), pTYPE_Element_Poison);
}
}

void processPoisonFrog(pCombat& board, NextPhase next)
{
	Poison& poison = board.mechanics.of<Poison>();
	if (!poison.isPoisoning)
		return next();
	const std::optional<PoisonTarget> target = checkChoosePosionWay(board);
	if (!target || target->source->value == pTYPE_Element_Poison)
	{
		poison.chosen = target;
		return next();
	}
	poison.isPoisoning = false;
	playPosionFlogAnimation(target->source, board.cells[target->cell],
		[&board, cell = target->cell, next]
		{
			playPoisonLeftBehind(*poisonPiece(board, cell));
			next();
		});
}

void processPoison(pCombat& board, NextPhase next)
{
	const std::optional<PoisonTarget> target = std::exchange(board.mechanics.of<Poison>().chosen, {});
	if (!target)
		return next();
	playPoisonSpread(target->source, board.cells[target->cell], std::move(next));
	poisonPiece(board, target->cell);
}
