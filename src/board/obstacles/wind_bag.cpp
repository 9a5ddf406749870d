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

void readWindBag(const Field& field, LayerInfo& info)
{
	info.count = field["count"].atLeast(1);
	if (field["windNum"].given())
		info.windNum = field["windNum"].atLeast(1);
}
