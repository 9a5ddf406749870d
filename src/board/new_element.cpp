#include "board/new_element.h"

#include "board/attempt.h"
#include "board/colours.h"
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

bool canGenrateEgg(const NewPieces& pool)
{
	return !PGameData.PassCondition && pool.eggCount > 0 && pool.eggRange > 0 &&
		pool.eggStep == pool.eggRange;
}

int generateEgg(pCombat& board, Cell cell)
{
	NewPieces& pool = board.pool;
	if (!canGenrateEgg(pool))
		return pTYPE_NONE;
	pool.eggStep = 0;
	pool.eggRow = cell.row;
	pool.eggCol = cell.col;
	--pool.eggCount;
	return drawFromPool(board);
}

// With toys on the board, the next one comes only every so many moves.
bool canGenrateToy(pCombat& board, Cell cell)
{
	NewPieces& pool = board.pool;
	if (PGameData.gameSubType != PVEPlayModelToy || PGameData.PassCondition ||
		cell.row != feedRow(board, cell.col) || !has(pool.toyPutPoints, cell.col))
		return false;
	const bool in_turn = pool.toystep > 0 && pool.toystep % pool.toyRange == 0;
	if (pool.toyCurrentCount > 0 && !in_turn)
		return false;
	if (in_turn)
		pool.toystep = 0;
	const GoalRecord& goal = PGameData.pCRecords.front();
	return goal.num - goal.Index - pool.toyCurrentCount > 0;
}

int generateToy(pCombat& board, Cell cell)
{
	if (!canGenrateToy(board, cell))
		return pTYPE_NONE;
	board.pool.toystep = 0;
	++board.pool.toyCurrentCount;
	return PGameData.pCRecords.front().type;
}

bool canGenrateSwallowMonster(const pCombat& board, Cell cell, const LayerInfo& info)
{
	return !PGameData.PassCondition && cell.row == feedRow(board, cell.col) && !has(info.cols, cell.col) &&
		board.buffData.cellsWith({pTYPE_JUMP_MONSTER3}).count() < info.count &&
		(!info.range || info.currentstep >= info.range);
}

int generateSwallowMonsters(pCombat& board, Cell cell)
{
	const std::optional<LayerInfo>& info = board.mechanics.of<SwallowMonsters>().JumperMonster3Info;
	if (!info || !canGenrateSwallowMonster(board, cell, *info))
		return pTYPE_NONE;
	board.buffData.insert(cell.key(), pTYPE_JUMP_MONSTER3, &*info);
	return pTYPE_JUMP_MONSTER3;
}
}

int getGenerateValue(pCombat& board, Cell cell)
{
	int code = pTYPE_NONE;
	const auto list = board.pool.channelElemets.find(cell.col);
	if (board.pool.lesson)
		code = nextOfLesson(board.pool, cell.col);
	else if (list != board.pool.channelElemets.end())
		code = list->second[randomUpTo(static_cast<int>(list->second.size())) - 1];
	else if (!(code = generateEgg(board, cell)) && !(code = generateToy(board, cell)))
		code = generateSwallowMonsters(board, cell);
	if (code)
		return code;
	return PGameData.PassCondition ? drawFromNormalColours(board) : drawFromPool(board);
}
