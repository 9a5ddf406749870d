#include "board/obstacles/snowman.h"

void readSnowman(const Field& field, LayerInfo& info)
{
	constexpr int anchor = 1;
	info.subType = field["subType"].whole();
	info.index = field["index"].between(1, 4);
	if (info.subType != anchor)
		return;
	info.count = field["count"].atLeast(1);
	for (const Field& point : field["points"].list())
		info.points.push_back(point.cell().key());
}
