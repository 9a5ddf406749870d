#include "board/new_element.h"

#include "board/attempt.h"
#include "board/colours.h"
#include "board/eggs.h"
#include "board/game.h"
#include "board/obstacles/swallow_monster.h"
#include "core/chance.h"

#include <algorithm>

namespace
{
template <class List>
bool has(const List& list, int value)
{
	return std::find(list.begin(), list.end(), value) != list.end();
}

// A lesson deals its own pieces for as long as it has some, and plain animals after that.
int nextOfLesson(NewPieces& pool, int col)
{
	const std::vector<int>& pieces = pool.lesson->newPieces[col];
	const std::size_t next = pool.rookColSet[col];
	if (next >= pieces.size())
		return pTYPE_NONE;
	++pool.rookColSet[col];
	return pieces[next];
}

// With toys on the board, the next one comes only every so many moves.
bool canGenrateToy(pCombat& board, Cell cell)
{
	NewPieces& pool = board.pool;
	if (board.attempt.gameSubType != PVEPlayModelToy || board.attempt.PassCondition ||
		cell.row != feedRow(board, cell.col) || !has(pool.toyPutPoints, cell.col))
		return false;
	const bool in_turn = pool.toystep > 0 && pool.toystep % pool.toyRange == 0;
	if (pool.toyCurrentCount > 0 && !in_turn)
		return false;
	if (in_turn)
		pool.toystep = 0;
	const GoalRecord& goal = board.attempt.pCRecords.front();
	return goal.num - goal.Index - pool.toyCurrentCount > 0;
}

int generateToy(pCombat& board, Cell cell)
{
	if (!canGenrateToy(board, cell))
		return pTYPE_NONE;
	board.pool.toystep = 0;
	++board.pool.toyCurrentCount;
	return board.attempt.pCRecords.front().type;
}

bool canGenrateSwallowMonster(const pCombat& board, Cell cell, const SwallowMonster& info)
{
	return !board.attempt.PassCondition && cell.row == feedRow(board, cell.col) &&
		!has(info.cols, cell.col) && board.buffData.cellsWith({pTYPE_JUMP_MONSTER3}).count() < info.count &&
		(!info.range || info.currentstep >= info.range);
}

int generateSwallowMonsters(pCombat& board, Cell cell)
{
	const auto& info = board.mechanics.of<SwallowMonsters>().JumperMonster3Info;
	if (!info || !canGenrateSwallowMonster(board, cell, *info))
		return pTYPE_NONE;
	board.buffData.insert(cell.key(), pTYPE_JUMP_MONSTER3, *info);
	return pTYPE_JUMP_MONSTER3;
}

// What is due, or what the column's list says; none leaves it to the level's colours.
int nextOfLevel(pCombat& board, Cell cell)
{
	if (const int egg = generateEgg(board, cell))
		return egg;
	if (const auto list = board.pool.channelElemets.find(cell.col); list != board.pool.channelElemets.end())
		return list->second[randomUpTo(static_cast<int>(list->second.size())) - 1];
	if (const int toy = generateToy(board, cell))
		return toy;
	return generateSwallowMonsters(board, cell);
}
}

int getGenerateValue(pCombat& board, Cell cell)
{
	if (const int code = board.pool.lesson ? nextOfLesson(board.pool, cell.col) : nextOfLevel(board, cell))
		return code;
	return board.attempt.PassCondition ? drawFromNormalColours(board) : drawFromPool(board);
}
