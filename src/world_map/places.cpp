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

PagePlaces placesOf(const nlohmann::json& page)
{
	PagePlaces places{pointsOf(page.at("levels")), pointsOf(page.at("glints")), {},
		pointOf(page.at("cinema")), page.at("cinema_floats")};
	for (const nlohmann::json& sign : page.at("signs"))
		places.signs.push_back({sign.at("tag"), pointOf(sign.at("at"))});
	return places;
}

std::vector<PagePlaces> readPlaces()
{
	std::vector<PagePlaces> pages;
	try
	{
		const auto file = nlohmann::json::parse(readFile(assetFile("tables/map_pages.json")).value_or(""));
		std::transform(file.begin(), file.end(), std::back_inserter(pages), placesOf);
	}
	catch (const std::exception& error)
	{
		logerror("the places of the map cannot be read:", error.what());
	}
	pages.resize(map_pages);
	for (PagePlaces& page : pages)
		page.levels.resize(GATE_WAY_MAX);
	return pages;
}
}

const PagePlaces& placesOnPage(int page)
{
	static const std::vector<PagePlaces> pages = readPlaces();
	return pages[static_cast<std::size_t>(std::clamp(page, 0, map_pages - 1))];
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

Point levelPoint(int level)
{
	const MapPlace place = getGateWayIndex(level);
	return placesOnPage(place.page).levels[static_cast<std::size_t>(std::max(place.slot, 1)) - 1];
}

float heightInMap(int level)
{
	return static_cast<float>(getGateWayIndex(level).page) * page_size.height + levelPoint(level).y;
}
