#include "board/obstacles/cage.h"

namespace
{
constexpr int usual_hits = 3;
}

void prepareCage(pCombat&, Layer& cage)
{
	if (!cage.info.reScureTime)
		cage.info.reScureTime = usual_hits;
}
