#include "board/obstacles/turbo.h"

void prepareTurbo(pCombat&, Layer& turbo)
{
	for (const int point : turbo.info.points)
		turbo.light.addObject({getRowCol(point).row, getRowCol(point).col});
}
