#include "board/obstacles/wind_bag.h"

namespace
{
constexpr int usual_hits = 3;
}

void prepareWindBag(pCombat&, Layer& bag)
{
	if (!bag.info.windNum)
		bag.info.windNum = usual_hits;
	bag.info.windIndex = 0;
}
