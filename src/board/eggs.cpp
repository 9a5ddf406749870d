#include "board/eggs.h"

#include "board/attempt.h"
#include "board/game.h"
#include "board/level.h"
#include "board/obstacles/targets.h"
#include "board/pieces.h"

#include <algorithm>

namespace
{
constexpr int booster_chance = 6000; // in 10000; else the egg leaves a step ball
constexpr int least_ball_award = 2;  // moves
constexpr int most_ball_award = 5;
constexpr int without_countdown = -1;

bool isPlainAnimal(const pCombat& board, Cell cell)
{
	const nodeInfo& piece = board.cells[cell];
	return isAnimal(piece.iconIndex) && !piece.isDisguise && carriesNothing(board, cell) &&
		!board.buffData.has(cell, riders);
}

bool canHoldStartEgg(const pCombat& board, Cell cell)
{
	return isPlainAnimal(board, cell) && CheckIsEliminateEliment(board, cell) &&
		!board.buffData.has(cell, pBuffer_TYPE_Freeze);
}

// All eggs are due within the first two thirds of the moves.
int movesBetweenEggs(int moves, int eggs)
{
	const int shares = 3 * eggs;
	return (2 * moves + shares - 1) / shares;
}

bool canGenrateEgg(const pCombat& board)
{
	const NewPieces& pool = board.pool;
	return !board.attempt.PassCondition && pool.eggCount > 0 && pool.eggStep >= pool.eggRange;
}

std::vector<int> animalsDealt(const NewPieces& pool, int col)
{
	const auto list = pool.channelElemets.find(col);
	const bool has_list = list != pool.channelElemets.end();
	std::vector<int> dealt = has_list ? list->second : pool.randomElimimateSets;
	if (!has_list)
		dealt.resize(std::min<std::size_t>(dealt.size(), pool.randomNum));
	std::erase_if(dealt, [](int code) { return !isAnimal(code); });
	return dealt;
}
}

void placeStartEggs(pCombat& board)
{
	NewPieces& pool = board.pool;
	pool.eggCount = eggsChosen();
	if (pool.eggCount == 0)
		return;
	if (board.attempt.gateStep)
		pool.eggRange = movesBetweenEggs(*board.attempt.gateStep, pool.eggCount);
	if (board.mapCondition->isCloudLevel()) // its first rows scroll away
		return;
	const std::vector<Cell> animals = cellsWhere([&](Cell cell) { return canHoldStartEgg(board, cell); });
	for (const Cell cell : drawSome(animals, board.attempt.gateStep ? 1 : pool.eggCount))
	{
		--pool.eggCount;
		board.cells[cell].eggFlag = drawEggKind(board);
		showPiece(board, board.cells[cell]);
	}
}

int generateEgg(pCombat& board, Cell cell)
{
	if (!canGenrateEgg(board))
		return pTYPE_NONE;
	NewPieces& pool = board.pool;
	std::vector<int> animals = animalsDealt(pool, cell.col);
	if (animals.empty())
		return pTYPE_NONE;
	pool.eggStep = 0;
	pool.eggRow = cell.row;
	pool.eggCol = cell.col;
	--pool.eggCount;
	return *drawOut(animals);
}

bool takeEggMark(pCombat& board, Cell cell)
{
	NewPieces& pool = board.pool;
	if (cell != Cell{pool.eggRow, pool.eggCol})
		return false;
	pool.eggRow = pool.eggCol = 0;
	return true;
}

// Against time, more moves would be no gift.
int drawEggKind(const pCombat& board)
{
	const bool against_time = !board.attempt.gateStep;
	return against_time || randomUpTo(10000) <= booster_chance ? egg_with_booster : egg_with_ball;
}

void handOverEggBall(pCombat& board, nodeInfo& cell)
{
	std::vector<Cell>& waiting = board.pool.eggBallCells;
	const auto ball = std::ranges::find(waiting, cell.cell());
	if (ball == waiting.end() || !isPlainAnimal(board, cell.cell()))
		return;
	waiting.erase(ball);
	cell.subType = pTYPE_Element_Ball_Step;
	cell.subStep = without_countdown;
	cell.award = randomBetween(least_ball_award, most_ball_award);
}
