#include "board/obstacles/road_monsters.h"

RoadSettings readRoad(const Field& field)
{
	RoadSettings road;
	road.roads = field["roads"].cellKeys();
	road.totalCount = field["totalCount"].atLeast(1);
	road.initCount = field["initCount"].atLeast(1);
	road.minCount = field["minCount"].atLeast(0);
	road.startKey = field["startKey"].between(0, 99);
	road.endKey = field["endKey"].between(0, 99);
	road.direction = field["direction"].between(1, 4);
	for (const Field& level : field["RMCountLevel"].list())
	{
		road.RMCountLevel.emplace_back();
		for (const Field& hits : level.list())
			road.RMCountLevel.back().push_back(hits.atLeast(0));
	}
	for (const Field& boss : field["monster"].list())
		road.monster.push_back({boss["blood"].atLeast(1), boss["cd"].atLeast(1), boss["count"].atLeast(1),
			boss["type"].between(1, 7)});
	return road;
}
