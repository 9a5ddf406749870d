#include "board/obstacles/flower.h"

#include "board/attempt.h"
#include "board/obstacles/after_all.h"
#include "board/obstacles/targets.h"
#include "core/steps.h"

#include <algorithm>

namespace
{
constexpr double swallow_seconds = 2;

bool liesOpen(const pCombat& board, Cell cell)
{
	return CheckIsEliminateEliment(board, cell) && !board.buffData.has(cell, pBuffer_TYPE_Freeze);
}

int tastiness(int code)
{
	return CheckIsSuperUse(code) ? 3 : CheckIsBendUse(code) ? 2 : CheckIsStripe(code) ? 1 : 0;
}

std::vector<Cell> GetSpecialEliments(const pCombat& board)
{
	return cellsWhere(
		[&](Cell cell)
		{
			return cell.row <= board.colMaxRow[cell.col] && tastiness(board.array[cell]) > 0 &&
				liesOpen(board, cell) && carriesNothing(board, cell) && !flowerWaitingFor(board, cell);
		});
}

void markBestPiece(pCombat& board, Flower& flower)
{
	const std::vector<Cell> specials = GetSpecialEliments(board);
	if (specials.empty())
		return;
	flower.marked =
		*std::ranges::max_element(specials, {}, [&](Cell cell) { return tastiness(board.array[cell]); });
	flower.Index = 1;
	lockNodeInfoByShell2(board.cells[flower.marked], flower.step);
}

void countDown(pCombat& board, Flower& flower)
{
	++flower.Index;
	setlockStepNodeInfoByShell2(board.cells[flower.marked], flower.step - flower.Index + 1);
}

void eatMarkedPiece(pCombat& board, const Layer& flower)
{
	const Cell cell = flower.info.of<Flower>().marked;
	if (!cell.isOnBoard())
		return;
	removePieceView(board.cells[cell]);
	removePiece(board, cell);
}

void swallow(pCombat& board, const std::vector<LayerPtr>& due, const NextPhase& next)
{
	const Done oneIsDone = afterAll(due.size() + 1, [&board, next] { resolveRunsAndHolesOr(board, next); });
	for (const LayerPtr& flower : due)
		playSwallowNodeInfoAnimation(flower, board.cells[flower->info.of<Flower>().marked],
			[&board, flower, oneIsDone]
			{
				eatMarkedPiece(board, *flower);
				oneIsDone();
			});
	after(swallow_seconds, attemptLifetime(), oneIsDone);
}
}

void processShell2(pCombat& board, NextPhase next)
{
	if (!board.buffData.any(pTYPE_Element_Shell2))
		return next();

	// A flower waits while its piece is covered: it would eat a jumper that the goal needs,
	// or leave ice over nothing.
	std::vector<LayerPtr> due;
	for (const LayerPtr& layer : board.buffData.all(pTYPE_Element_Shell2))
	{
		Flower& flower = layer->info.of<Flower>();
		if (flower.Index == 0 || !flower.marked.isOnBoard())
			markBestPiece(board, flower);
		else if (flower.Index < flower.step)
			countDown(board, flower);
		else if (liesOpen(board, flower.marked))
			due.push_back(layer);
		else // a bomb draws the piece anew as it covers it, and the warning must stay
			setlockStepNodeInfoByShell2(board.cells[flower.marked], 1);
	}
	if (due.empty())
		return next();
	swallow(board, due, next);
}

LayerPtr flowerWaitingFor(const pCombat& board, Cell cell)
{
	for (const Cell place : board.buffData.cellsWith({pTYPE_Element_Shell2}))
		if (LayerPtr flower = board.buffData.getIsExist(place.key(), pTYPE_Element_Shell2);
			flower->info.of<Flower>().marked == cell)
			return flower;
	return nullptr;
}

void forgetMarkedPiece(Layer& flower)
{
	flower.info.of<Flower>().Index = 0;
	flower.info.of<Flower>().marked = {};
}

LayerInfo readFlower(const Field& field)
{
	return Flower{.step = field["step"].between(1, 3)};
}
