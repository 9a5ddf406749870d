#include "board/obstacles/turbo.h"

void prepareTurbo(pCombat&, Layer& turbo)
{
	for (const int point : turbo.info.points)
		turbo.light.addObject({getRowCol(point).row, getRowCol(point).col});
}

void readTurbo(const Field& field, LayerInfo& info)
{
	info.subType = field["subType"].atLeast(1);
	info.points = field["points"].cellKeys();
}

void readLight(const Field& field, LayerInfo& info)
{
	constexpr int most_ways = 64;
	for (const auto& [way, point] : field["path"].numbered(1, most_ways))
		info.path[way] = {.Index = point["Index"].atLeast(1),
			.sPoint = point["sPoint"].given() ? point["sPoint"].cellKey() : 0};
	if (info.path.empty())
		field["path"].refuse("a light lies on a way");
}
