#include "board/obstacles/cage.h"

#include "board/attempt.h"
#include "board/obstacles/after_all.h"
#include "board/obstacles/targets.h"
#include "core/steps.h"

#include <utility>

namespace
{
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
	for (const LayerPtr& layer : layersByColumn(board, pTYPE_Element_ReScure))
	{
		Cage& cage = layer->info.of<Cage>();
		if (cage.reScureIndex == 0)
			continue;
		cage.reScureTime -= std::exchange(cage.reScureIndex, 0);
		if (cage.reScureTime > 0)
		{
			showCageCountDown(*layer);
			continue;
		}
		cage.reScureTime = Cage::usual_hits;
		openings.push_back({layer, {}});
		for (int animal = 0; animal < cage.count; ++animal)
			if (const std::optional<Cell> cell = getRandomReScureElement(board, cage.subType, taken))
				openings.back().cells.push_back(*cell);
	}
	return openings;
}

void letAnimalsOut(pCombat& board, const Opening& opening)
{
	for (const Cell cell : opening.cells)
		board.array[cell] = board.cells[cell].iconIndex = opening.cage->info.of<Cage>().subType;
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

LayerInfo readCage(const Field& field)
{
	Cage cage;
	cage.subType = field["subType"].between(1, pNormalMax_ICON);
	cage.count = field["count"].atLeast(1);
	if (field["reScureTime"].given())
		cage.reScureTime = field["reScureTime"].atLeast(1);
	if (field["reScureIndex"].given())
		cage.reScureIndex = field["reScureIndex"].atLeast(0);
	return cage;
}

HitResult hitCage(Layer& layer)
{
	++layer.info.of<Cage>().reScureIndex;
	return HitResult::hidden;
}
