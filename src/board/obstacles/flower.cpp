#include "board/obstacles/flower.h"

LayerPtr flowerWaitingFor(const pCombat& board, Cell cell)
{
	for (const Cell place : board.buffData.cellsWith({pTYPE_Element_Shell2}))
		if (LayerPtr flower = board.buffData.getIsExist(place.key(), pTYPE_Element_Shell2);
			flower->info.marked == cell)
			return flower;
	return nullptr;
}

void forgetMarkedPiece(Layer& flower)
{
	flower.info.Index = 0;
	flower.info.marked = {};
}

void readFlower(const Field& field, LayerInfo& info)
{
	info.step = field["step"].between(1, 3);
}
