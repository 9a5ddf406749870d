#include "world_map/pages.h"

#include "engine/draw/pictures.h"
#include "engine/scene/list_view.h"
#include "engine/scene/touch.h"
#include "engine/screen.h"
#include "player/client.h"
#include "player/link/link.h"
#include "player/player.h"
#include "runtime/player.h"
#include "runtime/screens/account.h"
#include "runtime/screens/rewards.h"
#include "runtime/screens/tutorial.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/map_table.h"
#include "runtime/state/tables.h"
#include "runtime/text/level_names.h"
#include "runtime/ui/coming_screens.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/screen_fit.h"
#include "world_map/chapter_gate.h"
#include "world_map/friends_on_map.h"
#include "world_map/map_screen.h"
#include "world_map/markers.h"
#include "world_map/places.h"
#include "world_map/player_boat.h"
#include "world_map/signs.h"

#include <algorithm>
#include <cmath>
#include <string>

namespace
{
constexpr int under_the_buttons = -1;
// Above the screen's lower edge: no tile hides the first level or its stars.
constexpr float river_begins = 28;
constexpr float level_above_edge = 150; // where a level comes to stand that the map scrolls to
constexpr float long_scroll = 240;      // a player who scrolls this far wants no panel to open by itself
// Between these heights above the lower edge, the boat of a level can be seen and tapped.
constexpr float lowest_in_sight = -80;
constexpr float highest_in_sight = 440;

constexpr int picture_depth = -2;
constexpr int glint_depth = -1;
constexpr int every_fifth = 5; // these levels are larger
constexpr float number_above_middle = 2;

// --- One level on the river.

struct LevelLook
{
	const char *passed, *present, *closed;
};
constexpr LevelLook usual_look{"XCUI07_01", "XCUI07_17", "Level_closed"};
constexpr LevelLook large_look{"XCUI07_03", "XCUI07_18", "Level_closed_big"};

int starsOf(int level)
{
	const ReachedLevelRecord* record = g_client.player ? g_client.player->mMapMgr.getUnit(level) : nullptr;
	return record ? static_cast<int>(record->honorPve) : 0;
}

void showOpen(Node& node, bool open)
{
	node.member("closed")->visible = !open;
	node.member("button")->visible = open;
	node.member("stars")->visible = open;
}

void showLevel(Node& node, int level)
{
	const LevelLook& look = level % every_fifth == 0 ? large_look : usual_look;
	const int current = gui27_Table.currentUnit;
	node.member<Sprite>("closed")->setFrame(look.closed);
	Button& button = *node.member<Button>("button");
	button.setPictures(level == current ? look.present : look.passed);
	Label& number = *node.member<Label>("number");
	number.setNumber(levelNumber(level));
	number.position = {button.size.width / 2, button.size.height / 2 + number_above_middle};
	const int stars = starsOf(level);
	for (int star = 1; star <= 3; ++star)
		node.member("stars")->child(star)->visible = star <= stars;
	const bool awaits_boat = level == current && gui27_Table.probeAnimate;
	showOpen(node, level <= current && !awaits_boat);
	if (level == current && !awaits_boat)
		node.play("present");
}

// --- A page.

void addLevels(Node& page)
{
	for (int slot = 1; slot <= GATE_WAY_MAX; ++slot)
	{
		const int level = levelAt(page.tag, slot);
		const NodePtr node = getLayoutNode("Map_level", levelPoint(level));
		node->name = "level";
		showLevel(*node, level);
		page.addChild(node, 0, slot);
	}
}

std::string riverFrame(int page)
{
	return (page < 9 ? "Map_0" : "Map_") + std::to_string(page + 1);
}

void prepareNeighbours(int page)
{
	for (const int neighbour : {page - 1, page + 1})
		if (neighbour >= 0 && neighbour < map_pages)
			prepareArt(riverFrame(neighbour));
}

// A page's landscape, drawn so that no line shows where two pages meet. The first and the last one lie there
// twice: a finger can pull the river beyond its ends, and water and banks go on there. While a page is on the
// screen, worker threads keep the pages above and below ready.
struct RiverPicture : Sprite
{
	explicit RiverPicture(int index) : Sprite(riverFrame(index)), page(index) {}

	void draw(Canvas& canvas) const override
	{
		lay(canvas, 0);
		if (page == 0)
			lay(canvas, -size.height);
		if (page == map_pages - 1)
			lay(canvas, size.height);
		prepareNeighbours(page);
	}

	void lay(Canvas& canvas, float height) const
	{
		canvas.tile(frame(), {0, height, size.width, size.height}, {.color = color});
	}

	int page;
};

// It brings its raft along: where there is no cinema yet, or no longer, none floats about.
void addCinemaOnPage(Node& page)
{
	const PagePlaces& places = placesOnPage(page.tag);
	addCinema(page, places.cinema);
	if (const Node* cinema = page.member("cinema"))
		show(*cinema, "raft", places.cinema_floats);
}

void addRiver(Node& page)
{
	const auto river = std::make_shared<RiverPicture>(page.tag);
	river->position = {page_size.width / 2, page_size.height / 2};
	page.addChild(river, picture_depth);
	for (const Point& glint : placesOnPage(page.tag).glints)
	{
		const NodePtr light = getLayoutNode("Map_glint", glint);
		light->play(std::fmod(glint.y, 4.0f) < 2 ? "early" : "late");
		page.addChild(light, glint_depth);
	}
}

NodePtr buildPage(int index)
{
	forgetUnusedPictures(); // of pages that were left
	const NodePtr page = makeNode();
	page->size = page_size;
	page->tag = index;
	page->setZ(-index); // boats and gates reach over the page above
	addRiver(*page);
	addSigns(*page);
	addLevels(*page);
	if (index <= getGateWayIndex(gui27_Table.currentUnit).page)
		addCinemaOnPage(*page);
	if (index > getGateWayIndex(gui27_Table.currentUnit).page)
		checkIsOpenGateWay(*page);
	showfriendship(*page);
	showTopPlayerMarker(*page);
	showStormNode(*page);
	showMissionNode(*page);
	putBoatOnPage(*page);
	return page;
}

ListView::Source pageSource()
{
	ListView::Source source;
	source.count = [] { return map_pages; };
	source.cell_length = [](int) { return page_size.height; };
	source.cell = buildPage;
	return source;
}
}

void createMapTableView()
{
	getShowStormMapId(gui27_Table.currentUnit);
	const float height = std::max<float>(map_visible_height, design_height + 2 * tallScreenMargin());
	const auto list = std::make_shared<ListView>(
		Size{page_size.width, height}, ListView::Way::vertical, pageSource(), ListView::Fill::from_bottom);
	list->anchor = {};
	list->position = {0, river_begins - tallScreenMargin()};
	list->swallow = false; // the map's root listens too
	list->on_scroll = [](float) { refreshHomeButton(); };
	list->on_scroll_by_hand = [](float way)
	{
		if (std::abs(way) > long_scroll)
			noteThatPlayerActs();
	};
	gui27_Table.tableView = list.get();
	gui27_Table.gameLayer->addChild(list, under_the_buttons);
}

void keepMapReady(const Lifetime& until)
{
	keepSceneReady(until, PreLoadingGlobalResource.gateScene);
	keepCalendarReady(until);
	keepReady(until,
		[]
		{
			const int page = getGateWayIndex(std::max(getFirstMaxMapID(), MIN_MAPID)).page;
			prepareArt(riverFrame(page));
			prepareNeighbours(page);
		});
}

void rebuildPages()
{
	if (gui27_Table.tableView)
		gui27_Table.tableView->reload();
}

void showReplacedData()
{
	if (breakOffFirstRun())
		return; // the map opens
	if (!gui27_Table.gameLayer || !gui27_Table.tableView)
		return;
	showReachedLevels();
	showArmedNotices();
}

void glideIn(float from, float seconds)
{
	ListView* pages = gui27_Table.tableView.get();
	if (!pages)
		return;
	const float there = pages->offset();
	pages->setOffset(there - from);
	pages->setOffset(there, seconds);
}

void moveship(int level, float seconds)
{
	gui27_Table.currentIndex = getGateWayIndex(level).page;
	if (gui27_Table.tableView)
		gui27_Table.tableView->setOffset(heightInMap(level) + river_begins - level_above_edge, seconds);
	refreshHomeButton();
}

Node* pageOf(int level)
{
	return gui27_Table.tableView ? gui27_Table.tableView->cellAt(getGateWayIndex(level).page) : nullptr;
}

Node* levelNode(int level)
{
	const Node* page = pageOf(level);
	return page ? page->child(getGateWayIndex(level).slot) : nullptr;
}

void revealLevel(int level)
{
	if (Node* before = levelNode(level - 1))
	{
		before->stopTimeline();
		showLevel(*before, level - 1);
	}
	Node* node = levelNode(level);
	if (!node)
		return;
	showLevel(*node, level);
	showOpen(*node, true);
	node->play("wake", [node] { node->play("present"); });
}

void refreshHomeButton()
{
	Node* home = gui27_Table.gameLayer ? gui27_Table.gameLayer->member("home") : nullptr;
	if (!home || !gui27_Table.tableView)
		return;
	const float level = heightInMap(gui27_Table.currentUnit) + river_begins - gui27_Table.tableView->offset();
	const bool in_sight = level > lowest_in_sight && level < highest_in_sight + 2 * tallScreenMargin();
	const bool show = gui27_Table.canTouch && !in_sight;
	if (show && !home->visible)
		home->play("Timeline1");
	home->visible = show;
}
