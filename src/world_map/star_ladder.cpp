#include "world_map/star_ladder.h"

#include "engine/list_view.h"
#include "player/level_records.h"
#include "rules/define.h"
#include "runtime/map_table.h"
#include "runtime/names.h"
#include "runtime/player.h"
#include "runtime/screens/world_map.h"
#include "world_map/pages.h"

#include <algorithm>
#include <array>
#include <string>
#include <string_view>

namespace
{
constexpr int levels_a_rung = 15; // the last one takes all that are left
constexpr int stars_a_level = 3;

// What the player meets on each stretch.
constexpr std::array<std::string_view, 24> icons = {"Demand_48", "Demand_30", "Demand_50", "Demand_49",
	"Demand_46", "Demand_19", "Element05_02", "Demand_31", "Element16_01", "Demand_57", "Element07_30",
	"Demand_20", "Element21_22", "Demand_61", "Demand_60", "Demand_53", "Element06_02", "Demand_58",
	"Demand_52", "Demand_59", "", "", "Element53_55", ""};
constexpr int rungs = icons.size();
constexpr int rows = 27; // the empty ones let the last rung come into focus

constexpr float row_height = 55;
constexpr float focus_step = 45; // less than a row: the focus climbs the screen as the ladder is climbed
constexpr float well_in_focus = 25;
constexpr float small = 0.8f;
constexpr float growth = 0.01f; // for each point of scrolling
constexpr float closing_margin = 60;
constexpr float screen_width = 320;

Popup ladder;
Handle<ListView> starView;

// Rungs count from 0, at the foot of the ladder.
struct Stretch
{
	int first, last; // levels

	explicit Stretch(int rung)
		: first(MIN_MAPID + rung * levels_a_rung),
		  last(rung == rungs - 1 ? MAX_MAPID : first + levels_a_rung - 1)
	{
	}
	bool isLocked() const { return getFirstMaxMapID() <= first; }
	int allStars() const { return (last - first + 1) * stars_a_level; }
};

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
	show(row, "go", rung == rungInFocus() && !Stretch(rung).isLocked());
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
	const Stretch stretch(rung);
	const std::int64_t stars = getStarNumberDuring(stretch.first, stretch.last);
	const bool complete = stars == stretch.allStars();
	setText(row, stretch.isLocked() ? "locked/range" : "progress/range",
		std::to_string(stretch.first % 1000) + "-" + std::to_string(stretch.last % 1000));
	setText(row, "stars", std::to_string(stars) + "/" + std::to_string(stretch.allStars()));
	show(row, "progress", !stretch.isLocked());
	for (const char* mark : {"locked", "lock"})
		show(row, mark, stretch.isLocked());
	for (const char* mark : {"complete", "crown"})
		show(row, mark, complete);

	const std::string_view icon = icons[static_cast<std::size_t>(rung)];
	show(row, "plain", icon.empty());
	show(row, "icon", !icon.empty());
	if (!icon.empty())
		setPicture(row, "icon", icon);
	memberOf(row, "button")->tag = rung;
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

void goForStars(int rung, Button*)
{
	const Stretch stretch(rung);
	if (!starView || rung != rungInFocus() || stretch.isLocked())
		return;
	ladder.remove();
	const auto level = static_cast<int>(getNotThreeStarMapId(stretch.first, stretch.last));
	moveship(level);
	popUpGateWayView(level, *gui27_Table.gameLayer);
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
	const auto list = std::make_shared<ListView>(
		window->size, ListView::Way::vertical, ListView::Source{}, ListView::Fill::from_bottom);
	starView = list;
	list->row_layout = "Gui27.66";
	list->row_length = row_height;
	list->on_scroll = followScroll;
	window->addChild(list);
	list->showRows(rows, fillRow, closeAtEmptyRow);

	const int own_rung = std::min((getFirstMaxMapID() - MIN_MAPID) / levels_a_rung, rungs - 1);
	list->setOffset(own_rung > 0 ? static_cast<float>(own_rung - 1) * focus_step + well_in_focus : 0);
}

void loadStarLadder()
{
	ladder = {};
	declareVar("Menu27_66", goForStars);
	declareVar("closeStarLadder", closeLadder);
}
