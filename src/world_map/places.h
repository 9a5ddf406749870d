// Where things stand on the river. Twenty pages lie one above the other, each with twenty levels at the same
// places, so that any two pages join to one river (assets/tables/map_pages.json).
#pragma once

#include "engine/geometry.h"

#include <vector>

constexpr int map_pages = 20;
constexpr Size page_size{320, 1136};

// A level as the map finds it: its page counts from 0, the first at the bottom; its slot from 1 to 20.
struct MapPlace
{
	int page = 0;
	int slot = 1;
};
MapPlace getGateWayIndex(int level); // activities stand where the first levels stand
int levelAt(int page, int slot);

Point levelPoint(int slot);              // in its page
float heightInMap(int level);            // above the lower end of the first page
const std::vector<Point>& glintPoints(); // where the water sparkles

// A sign on the bank that tells of an earlier level.
struct RiverSign
{
	int page = 0;
	int tag = 0;
	Point at;
};
const std::vector<RiverSign>& riverSigns();
