#include "world_map/star_ladder.h"

#include "engine/scene/list_view.h"
#include "player/progress/level_records.h"
#include "rules/define.h"
#include "runtime/names.h"
#include "runtime/player.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/map_table.h"
#include "world_map/pages.h"

#include <algorithm>
#include <iterator>
#include <string>
#include <string_view>

namespace
{
constexpr int levels_are_counted_from = MIN_MAPID - 1;
constexpr int stars_a_level = 3;

// A rung of the ladder: a stretch of the river, and what the player meets on it.
struct Stretch
{
	int min, max; // levels, by the numbers that the player sees
	std::string_view icon;

	int first() const { return levels_are_counted_from + min; }
	constexpr int last() const { return levels_are_counted_from + max; }
	bool isLocked() const { return getFirstMaxMapID() <= first(); }
	int allStars() const { return (max - min + 1) * stars_a_level; }
};

// Rungs count from 0, at the foot of the ladder.
constexpr Stretch starRewardRanges[] = {
	{1, 15, "Demand_48"},
	{16, 30, "Demand_30"},
	{31, 45, "Demand_50"},
	{46, 60, "Demand_49"},
	{61, 75, "Demand_46"},
	{76, 90, "Demand_19"},
	{91, 105, "Element05_02"},
	{106, 120, "Demand_31"},
	{121, 135, "Element16_01"},
	{136, 150, "Demand_57"},
	{151, 165, "Element07_30"},
	{166, 180, "Demand_20"},
	{181, 195, "Element21_22"},
	{196, 210, "Demand_61"},
	{211, 225, "Demand_60"},
	{226, 240, "Demand_53"},
	{241, 255, "Element06_02"},
	{256, 270, "Demand_58"},
	{271, 285, "Demand_52"},
	{286, 300, "Demand_59"},
	{301, 315, ""},
	{316, 330, ""},
	{331, 345, "Element53_55"},
	{346, 370, ""},
};
constexpr int rungs = std::size(starRewardRanges);
static_assert(starRewardRanges[rungs - 1].last() == MAX_MAPID, "the ladder ends where the river does");
constexpr int rows = 30; // the empty ones let the last rung come into focus

constexpr float list_height = 568; // more than its window shows
constexpr float row_height = 55;
constexpr float focus_step = 45; // less than a row: the focus climbs the screen as the ladder is climbed
constexpr float well_in_focus = 25;
constexpr float small = 0.8f;
constexpr float growth = 0.01f; // for each point of scrolling
constexpr float closing_margin = 60;
constexpr float screen_width = 320;

Popup ladder;
Handle<ListView> starView;

// The focus is on its way from this rung to the one above.
int rungBelowFocus()
{
	return std::clamp(static_cast<int>(starView->offset() / focus_step), 0, rungs - 2);
}

int rungInFocus()
{
	return starView->offset() <= 0 ? 0 : rungBelowFocus() + 1;
}

float scaleOf(int rung)
{
	const int below = rungBelowFocus();
	const float grown = (starView->offset() - static_cast<float>(below) * focus_step) * growth;
	if (rung == below)
		return std::clamp(1 - grown, small, 1.0f);
	return rung == below + 1 ? std::clamp(small + grown, small, 1.0f) : small;
}

void showFocus(int rung, const Node& row)
{
	const float scale = scaleOf(rung);
	memberOf(row, "rung")->scale = {scale, scale};
	show(row, "go", rung == rungInFocus() && !starRewardRanges[rung].isLocked());
}

void followScroll(float)
{
	for (int rung = 0; starView && rung < rungs; ++rung)
		if (const Node* cell = starView->cellAt(rung))
			showFocus(rung, *cell->child(rung));
}

void fillRow(int rung, Node& row)
{
	row.visible = rung < rungs;
	if (!row.visible)
		return;
	const Stretch& stretch = starRewardRanges[rung];
	const std::int64_t stars = getStarNumberDuring(stretch.first(), stretch.last());
	const bool complete = stars == stretch.allStars();
	setText(row, stretch.isLocked() ? "locked/range" : "progress/range",
		std::to_string(stretch.min) + "-" + std::to_string(stretch.max));
	setText(row, "stars", std::to_string(stars) + "/" + std::to_string(stretch.allStars()));
	show(row, "progress", !stretch.isLocked());
	for (const char* mark : {"locked", "lock"})
		show(row, mark, stretch.isLocked());
	for (const char* mark : {"complete", "crown"})
		show(row, mark, complete);

	show(row, "plain", stretch.icon.empty());
	show(row, "icon", !stretch.icon.empty());
	if (!stretch.icon.empty())
		setPicture(row, "icon", stretch.icon);
	memberOf(row, "button")->tag = rung + 1;
	showFocus(rung, row);
}

void closeLadder()
{
	ladder.close();
}

void closeAtEmptyRow(int rung, Node&)
{
	if (rung >= rungs)
		closeLadder();
}

bool closeAtTheSides(const Touch& touch)
{
	if (touch.at.x < closing_margin || touch.at.x > screen_width - closing_margin)
		closeLadder();
	return true;
}

void goForStars(int row_number, Button*)
{
	if (!starView || row_number != rungInFocus() + 1)
		return;
	const Stretch& stretch = starRewardRanges[rungInFocus()];
	if (stretch.isLocked())
		return;
	ladder.close();
	const auto level = static_cast<int>(getNotThreeStarMapId(stretch.first(), stretch.last()));
	moveship(level);
	popUpGateWayView(level, *gui27_Table.gameLayer);
}

int ownRung()
{
	const int level = getFirstMaxMapID();
	for (int rung = 0; rung < rungs; ++rung)
		if (level <= starRewardRanges[rung].last())
			return rung;
	return 0;
}
}

void showStarRewardUI()
{
	if (!gui27_Table.gameLayer)
		return;
	ladder.open("Gui27.72",
		{.parent = gui27_Table.gameLayer.get(), .backKey = false, .touch = {.began = closeAtTheSides}});
	Node* window = ladder.member("window");
	if (!window)
		return;
	const auto list = std::make_shared<ListView>(Size{window->size.width, list_height},
		ListView::Way::vertical, ListView::Source{}, ListView::Fill::from_bottom);
	starView = list;
	list->row_layout = "Gui27.66";
	list->row_length = row_height;
	list->on_scroll = followScroll;
	window->addChild(list);
	list->showRows(rows, fillRow, closeAtEmptyRow);

	const int own_rung = ownRung();
	list->setOffset(own_rung > 0 ? static_cast<float>(own_rung - 1) * focus_step + well_in_focus : 0);
}

void loadStarLadder()
{
	ladder = {};
	declareVar("Menu27_66", goForStars);
	declareVar("closeStarLadder", closeLadder);
}
