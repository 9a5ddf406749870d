#include "world_map/places.h"

#include "core/assets.h"
#include "core/files.h"
#include "core/log.h"
#include "rules/define.h"

#include <nlohmann/json.hpp>

#include <algorithm>

namespace
{
constexpr int before_first_level = MIN_MAPID - 1;

struct PlaceTable
{
	std::vector<Point> levels, glints;
	std::vector<RiverSign> signs;
};

Point pointOf(const nlohmann::json& pair)
{
	return {pair.at(0).get<float>(), pair.at(1).get<float>()};
}

std::vector<Point> pointsOf(const nlohmann::json& list)
{
	std::vector<Point> points;
	std::transform(list.begin(), list.end(), std::back_inserter(points), pointOf);
	return points;
}

PlaceTable readPlaces()
{
	PlaceTable table;
	try
	{
		const auto file = nlohmann::json::parse(readFile(assetFile("tables/map_pages.json")).value_or(""));
		table.levels = pointsOf(file.at("levels"));
		table.glints = pointsOf(file.at("glints"));
		for (const nlohmann::json& sign : file.at("signs"))
			table.signs.push_back({sign.at("page"), sign.at("tag"), pointOf(sign.at("at"))});
	}
	catch (const std::exception& error)
	{
		logerror("the places of the map cannot be read:", error.what());
	}
	table.levels.resize(GATE_WAY_MAX);
	return table;
}

const PlaceTable& table()
{
	static const PlaceTable places = readPlaces();
	return places;
}
}

MapPlace getGateWayIndex(int level)
{
	const int before = level % before_first_level - 1;
	return {before / GATE_WAY_MAX, before % GATE_WAY_MAX + 1};
}

int levelAt(int page, int slot)
{
	return before_first_level + page * GATE_WAY_MAX + slot;
}

Point levelPoint(int slot)
{
	return table().levels[static_cast<std::size_t>(std::clamp(slot, 1, GATE_WAY_MAX)) - 1];
}

float heightInMap(int level)
{
	const MapPlace place = getGateWayIndex(level);
	return static_cast<float>(place.page) * page_size.height + levelPoint(place.slot).y;
}

const std::vector<Point>& glintPoints()
{
	return table().glints;
}

const std::vector<RiverSign>& riverSigns()
{
	return table().signs;
}
