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

void readCage(const Field& field, LayerInfo& info)
{
	info.subType = field["subType"].between(1, pNormalMax_ICON);
	info.count = field["count"].atLeast(1);
	if (field["reScureTime"].given())
		info.reScureTime = field["reScureTime"].atLeast(1);
	if (field["reScureIndex"].given())
		info.reScureIndex = field["reScureIndex"].atLeast(0);
}
