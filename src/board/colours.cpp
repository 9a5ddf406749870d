#include "board/colours.h"

#include "board/attempt.h"
#include "board/layer_kinds.h"
#include "board/level.h"
#include "board/moves.h"
#include "board/passages.h"
#include "board/runs.h"
#include "core/chance.h"
#include "core/log.h"

#include <algorithm>

namespace
{
constexpr int pool_places = 10;  // when the level gives shares, in tenths
constexpr int free_tries = 2000; // boards drawn at random, before runs are avoided piece by piece
constexpr int careful_tries = 200;

// Cells that hold no piece when the level starts.
constexpr LayerKinds start_empty = layersThat(layer_trait::starts_empty);

template <class T>
T drawOne(const std::vector<T>& list, int places)
{
	return list[randomUpTo(std::min(places, static_cast<int>(list.size()))) - 1];
}

// What the cell's layers or the level put there, which may be no piece at all.
std::optional<int> prescribedPiece(const pCombat& board, Cell cell)
{
	const pbufferData& layers = board.buffData;
	if (layers.has(cell, pTYPE_Element_PosionFrog))
		return pTYPE_NONE;
	if (layers.has(cell, pTYPE_Element_UFO))
		return pTYPE_Element_UFO;
	if (layers.has(cell, pTYPE_JUMP_MONSTER3))
		return pTYPE_JUMP_MONSTER3;
	if (layers.has(cell, start_empty) || isFlipDoorClosed(board, cell))
		return pTYPE_NONE;

	const MapRecord& level = *board.mapCondition;
	if (const auto item = level.tempItemData.find(cell.key()); item != level.tempItemData.end())
		return item->second.value;
	if (const auto extra = level.nodeInfoExtra.find(cell.key());
		extra != level.nodeInfoExtra.end() && extra->second == pTYPE_Element_Crystal)
		return pTYPE_Element_Crystal;
	return std::nullopt;
}

bool isToyAtStart(const pCombat& board, Cell cell)
{
	if (board.mapCondition->goalMode != PVEPlayModelToy)
		return false;
	const std::vector<int>& position = board.mapCondition->passCondition.front().position;
	if (!position.empty())
		return std::find(position.begin(), position.end(), cell.key()) != position.end();
	const int col = board.pool.toyInitPointCol;
	return cell.col == col && cell.row == board.colMaxRow[col];
}

void drawMatrix(pCombat& board, const MapRecord& level)
{
	for (const Cell cell : all_cells)
	{
		const auto fixed = level.InitMatix.find(cell.key());
		board.array[cell] = fixed != level.InitMatix.end() ? fixed->second : initArrayValue(board, cell);
	}
}

// Whether this cell ends a run of three with the two before it, to the left or below.
bool endsRun(const pCombat& board, Cell cell)
{
	const int code = board.array[cell];
	const auto same = [&](Cell one, Cell other)
	{
		return one.isOnBoard() && other.isOnBoard() && board.array[one] == code && board.array[other] == code;
	};
	return CheckIs3Elements(code) &&
		(same(cell.left(), {cell.row, cell.col - 2}) || same(cell.below(), {cell.row - 2, cell.col}));
}

void drawMatrixWithoutRuns(pCombat& board, const MapRecord& level)
{
	drawMatrix(board, level);
	for (const Cell cell : all_cells)
		for (int i = 0; i < 20 && endsRun(board, cell) && !level.InitMatix.contains(cell.key()) &&
			!level.tempItemData.contains(cell.key());
			++i)
			board.array[cell] = drawFromPool(board);
}
}

void initRandomElementValue(pCombat& board, const MapRecord& level)
{
	const ColourPool& colours = level.eliminatElements;
	NewPieces& pool = board.pool;
	pool.randomElimimateSets = colours.Inevitable;
	pool.randomNum = colours.randomNum;
	pool.channelElemets = colours.channelElemets;

	std::vector<int> free;
	const auto isIn = [](const std::vector<int>& codes, int code)
	{ return std::find(codes.begin(), codes.end(), code) != codes.end(); };
	for (int colour = 1; colour <= pNormalMax_ICON; ++colour)
		if (!isIn(colours.Inevitable, colour) && !isIn(colours.NotInevitable, colour))
			free.push_back(colour);
	while (static_cast<int>(pool.randomElimimateSets.size()) < colours.randomNum && !free.empty())
	{
		const int colour = drawOne(free, pNormalMax_ICON);
		std::erase(free, colour);
		pool.randomElimimateSets.push_back(colour);
	}
	pool.normalElimimateSets = pool.randomElimimateSets;

	if (colours.InevitableRate.empty())
		return;
	for (const auto& [colour, tenths] : colours.InevitableRate)
		for (int i = 1; i < tenths; ++i)
			pool.randomElimimateSets.push_back(colour);
	while (pool.randomElimimateSets.size() < pool_places)
		pool.randomElimimateSets.push_back(randomUpTo(pNormalMax_ICON));
	pool.randomNum = pool_places;
}

int drawFromPool(const pCombat& board)
{
	return drawOne(board.pool.randomElimimateSets, board.pool.randomNum);
}

int drawFromNormalColours(const pCombat& board)
{
	return drawOne(board.pool.normalElimimateSets, pMAX_ICON);
}

bool isFreeAtStart(const pCombat& board, Cell cell)
{
	return cell.isOnBoard() && !prescribedPiece(board, cell) &&
		!board.mapCondition->InitMatix.contains(cell.key());
}

int initArrayValue(pCombat& board, Cell cell)
{
	if (const std::optional<int> code = prescribedPiece(board, cell))
		return *code;
	return isToyAtStart(board, cell) ? board.attempt.pCRecords.front().type : drawFromPool(board);
}

void initMaxtrix(pCombat& board, const MapRecord& level)
{
	board.initFalg = true;
	bool found = false;
	for (int i = 0; i < free_tries + careful_tries && !found; ++i)
	{
		if (i < free_tries)
			drawMatrix(board, level);
		else
			drawMatrixWithoutRuns(board, level);
		if (hasRun(board))
			continue;
		FindOne(board);
		found = !board.InteliGroup.empty();
	}
	if (!found) // it is played as it is: runs resolve with the first move, and a reshuffle finds moves
		dlog("level", level.id, "leaves no quiet start board with a move");
	board.initFalg = false;
}
