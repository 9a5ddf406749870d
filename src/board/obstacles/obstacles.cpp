#include "board/obstacles/obstacles.h"

#include "board/obstacles/cage.h"
#include "board/obstacles/colour_door.h"
#include "board/obstacles/swallow_monster.h"
#include "board/obstacles/turbo.h"
#include "board/obstacles/wind_bag.h"

void prepareObstacle(pCombat& board, Layer& layer)
{
	switch (layer.value)
	{
	case pTYPE_JUMP_MONSTER3:
		return prepareSwallowMonster(board, layer);
	case pTYPE_Element_ReScure:
		return prepareCage(board, layer);
	case pTYPE_Element_Turbo:
		return prepareTurbo(board, layer);
	case pTYPE_Element_ColorDoor:
		return prepareColourDoor(board, layer);
	case pTYPE_WindBag:
		return prepareWindBag(board, layer);
	}
}
