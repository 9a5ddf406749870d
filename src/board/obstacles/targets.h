// Which cells a creature may pick as targets, and how it picks: it lists those that fit, and draws from the
// list at random. An empty list means that nothing happens.
#pragma once

#include "board/board.h"
#include "core/chance.h"

#include <optional>
#include <vector>

// No egg, booster, rabbit, step ball, bomb or shell: nothing is lost when this piece is eaten or replaced.
bool carriesNothing(const pCombat& board, Cell cell);

// A piece that can match, lies under nothing and carries nothing. It may be a special one.
bool isFreePiece(const pCombat& board, Cell cell);

// The piece goes at once, with its picture, and counts for nothing.
void wipePiece(pCombat& board, Cell cell);

// The cells that fit, column by column and from the bottom up.
template <class Fits>
std::vector<Cell> cellsWhere(Fits fits)
{
	std::vector<Cell> cells;
	for (int col = 1; col <= pMaxCol; ++col)
		for (int row = 1; row <= pMaxRow; ++row)
			if (fits(Cell{row, col}))
				cells.push_back({row, col});
	return cells;
}

// The layers of one kind in the same order.
inline std::vector<LayerPtr> layersByColumn(const pCombat& board, int code)
{
	std::vector<LayerPtr> layers = board.buffData.all(code);
	std::ranges::stable_sort(layers, {}, &Layer::col);
	return layers;
}

// Removes a random entry and returns it.
template <class T>
std::optional<T> drawOut(std::vector<T>& list)
{
	if (list.empty())
		return {};
	const auto place = list.begin() + randomUpTo(static_cast<int>(list.size())) - 1;
	T drawn = std::move(*place);
	list.erase(place);
	return drawn;
}

// `count` different random entries, or as many as there are.
template <class T>
std::vector<T> drawSome(std::vector<T> list, int count)
{
	std::vector<T> drawn;
	while (static_cast<int>(drawn.size()) < count && !list.empty())
		drawn.push_back(*drawOut(list));
	return drawn;
}
