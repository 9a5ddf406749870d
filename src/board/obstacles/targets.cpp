#include "board/obstacles/targets.h"

#include "board/view.h"

bool carriesNothing(const pCombat& board, Cell cell)
{
	const nodeInfo& piece = board.cells[cell];
	return piece.subType == 0 && !piece.tempItem && !piece.eggFlag;
}

bool isFreePiece(const pCombat& board, Cell cell)
{
	constexpr LayerKinds covers{
		pBuffer_TYPE_Freeze, pBuffer_TYPE_Frost, pTYPE_Element_Shell, pTYPE_Element_Clouds};
	return CheckIsEliminateEliment(board, cell) && !board.buffData.has(cell, covers) &&
		carriesNothing(board, cell);
}

void wipePiece(pCombat& board, Cell cell)
{
	removePieceView(board.cells[cell]);
	removePiece(board, cell);
}
