#include "board/obstacles/moving_road.h"

MovingRoadSettings readMovingRoads(const Field& field)
{
	MovingRoadSettings roads;
	for (const Field& kind : field.list())
	{
		roads.kinds.emplace_back();
		for (const Field& part : kind.list())
		{
			const bool may_bend = roads.kinds.size() == 1 && !part["direction"].given();
			roads.kinds.back().push_back(
				{may_bend ? 0 : part["direction"].oneOf({1, -1, 2, -2}), part["cells"].cellKeys()});
		}
	}
	return roads;
}
