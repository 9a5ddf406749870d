#include "board/obstacles/cage.h"

#include "board/attempt.h"
#include "board/obstacles/after_all.h"
#include "board/obstacles/targets.h"
#include "core/steps.h"

#include <utility>

namespace
{
constexpr int usual_hits = 3;
constexpr int most_draws = 100; // for one animal; then it stays at home
constexpr double next_cage_after = 0.3;

struct Opening
{
	LayerPtr cage;
	std::vector<Cell> cells;
};

bool makesRoom(const pCombat& board, Cell cell, int colour)
{
	const nodeInfo& piece = board.cells[cell];
	return CheckIsEliminateEliment(board, cell, {.plainOnly = true}) &&
		!board.buffData.has(cell, pBuffer_TYPE_Freeze) && !piece.isDisguise && piece.subType == 0 &&
		!piece.tempItem && board.array[cell] != colour;
}

std::optional<Cell> getRandomReScureElement(const pCombat& board, int colour, CellSet& taken)
{
	for (int draw = 0; draw < most_draws; ++draw)
	{
		const int col = randomUpTo(pMaxCol);
		const Cell cell{randomUpTo(std::max(1, board.colMaxRow[col])), col};
		if (makesRoom(board, cell, colour) && !taken.has(cell))
		{
			taken.add(cell);
			return cell;
		}
	}
	return {};
}

// Counts the hits since the last look; what is more than a cage needs is lost.
std::vector<Opening> countCagesDown(pCombat& board)
{
	std::vector<Opening> openings;
	CellSet taken;
	for (const LayerPtr& cage : layersByColumn(board, pTYPE_Element_ReScure))
	{
		LayerInfo& info = cage->info;
		if (info.reScureIndex == 0)
			continue;
		info.reScureTime -= std::exchange(info.reScureIndex, 0);
		if (info.reScureTime > 0)
		{
			showCageCountDown(*cage);
			continue;
		}
		info.reScureTime = usual_hits;
		openings.push_back({cage, {}});
		for (int animal = 0; animal < info.count; ++animal)
			if (const std::optional<Cell> cell = getRandomReScureElement(board, info.subType, taken))
				openings.back().cells.push_back(*cell);
	}
	return openings;
}

void letAnimalsOut(pCombat& board, const Opening& opening)
{
	for (const Cell cell : opening.cells)
		board.array[cell] = board.cells[cell].iconIndex = opening.cage->info.subType;
}
}

void processReScure(pCombat& board, NextPhase next)
{
	if (!board.buffData.any(pTYPE_Element_ReScure))
		return next();
	const std::vector<Opening> openings = countCagesDown(board);
	if (openings.empty())
		return next();
	const Done landed = afterAll(openings.size(), std::move(next));
	double delay = 0;
	for (const Opening& opening : openings)
	{
		after(delay, attemptLifetime(), [&board, opening] { letAnimalsOut(board, opening); });
		playReScureAnimation(opening.cage, opening.cells, delay, landed);
		delay += next_cage_after;
	}
}

void prepareCage(pCombat&, Layer& cage)
{
	if (!cage.info.reScureTime)
		cage.info.reScureTime = usual_hits;
}

void readCage(const Field& field, LayerInfo& info)
{
	info.subType = field["subType"].between(1, pNormalMax_ICON);
	info.count = field["count"].atLeast(1);
	if (field["reScureTime"].given())
		info.reScureTime = field["reScureTime"].atLeast(1);
	if (field["reScureIndex"].given())
		info.reScureIndex = field["reScureIndex"].atLeast(0);
}

HitResult hitCage(Layer& layer)
{
	++layer.info.reScureIndex;
	return HitResult::hidden;
}
