#include "board/obstacles/scatter.h"

#include "board/pieces.h"
#include "board/view.h"

std::vector<Cell> blockAround(Cell middle)
{
	std::vector<Cell> cells;
	for (int row = middle.row - 1; row <= middle.row + 1; ++row)
		for (int col = middle.col - 1; col <= middle.col + 1; ++col)
			if (checkBound(row, col))
				cells.push_back({row, col});
	return cells;
}

void scatterLayer(pCombat& board, Cell cell, int code)
{
	const LayerPtr layer = board.buffData.insert(cell.key(), code);
	if (riders.has(code))
		setMonsterPosition(*layer, board.cells[cell]);
	playLayerArrives(*layer);
}
