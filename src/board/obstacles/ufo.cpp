#include "board/obstacles/ufo.h"

void readUFO(const Field& field, LayerInfo& info)
{
	for (const Field& row : field["points"].list())
		info.points.push_back(row.between(1, pMaxRow));
	if (info.points.size() != pMaxCol)
		field["points"].refuse("expected a target row for each column");
}
