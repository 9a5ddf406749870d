#include "board/obstacles/ice_storm.h"

#include "board/obstacles/settings.h"

void readIceStorm(const Field& field, LayerInfo& info)
{
	info.subType = readSpreadLayer(field["subType"]);
	info.eliminateNum = field["eliminateNum"].atLeast(1);
	if (field["eliminateIndex"].given())
		info.eliminateIndex = field["eliminateIndex"].between(0, info.eliminateNum);
}
