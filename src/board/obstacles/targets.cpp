#include "board/obstacles/targets.h"

#include "board/layer_kinds.h"
#include "board/view.h"

bool carriesNothing(const pCombat& board, Cell cell)
{
	const nodeInfo& piece = board.cells[cell];
	return piece.subType == 0 && !piece.tempItem && !piece.eggFlag;
}

bool isFreePiece(const pCombat& board, Cell cell)
{
	constexpr LayerKinds covers = layersThat(layer_trait::covers_piece);
	return CheckIsEliminateEliment(board, cell) && !board.buffData.has(cell, covers) &&
		carriesNothing(board, cell);
}

void wipePiece(pCombat& board, Cell cell)
{
	removePieceView(board.cells[cell]);
	removePiece(board, cell);
}
