// Where things stand on the river. Twenty pages lie one above the other, each with twenty levels along its
// own bends. tools/art/world.py draws the pages and writes their places into assets/tables/map_pages.json.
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

Point levelPoint(int level);  // in its page
float heightInMap(int level); // above the lower end of the first page

// A sign on the bank that tells of an earlier level.
struct RiverSign
{
	int tag = 0;
	Point at;
};

struct PagePlaces
{
	std::vector<Point> levels;
	std::vector<Point> glints; // where the water sparkles
	std::vector<RiverSign> signs;
	Point cinema;
	bool cinema_floats = false;
};
const PagePlaces& placesOnPage(int page);
