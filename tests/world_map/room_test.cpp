// Nothing on the map lies on something else that must be read or tapped.
#include "map_fixture.h"

#include "core/assets.h"
#include "core/files.h"
#include "engine/draw/canvas.h"
#include "engine/scene/list_view.h"
#include "engine/screen.h"
#include "rules/events/rescue.h"
#include "rules/tables.h"
#include "world_map/markers.h"
#include "world_map/pages.h"
#include "world_map/places.h"

#include <SDL_image.h>
#include <nlohmann/json.hpp>

#include <memory>
#include <set>

namespace
{
// On the screen.
Rect boxOf(const Node& node)
{
	const Point low = node.toScreen()({0, 0}), high = node.toScreen()({node.size.width, node.size.height});
	return {low.x, low.y, high.x - low.x, high.y - low.y};
}

bool overlap(const Rect& a, const Rect& b)
{
	return a.x < b.x + b.width && b.x < a.x + a.width && a.y < b.y + b.height && b.y < a.y + a.height;
}

bool isBlackSomewhere(const std::filesystem::path& picture)
{
	const std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> drawn(
		IMG_Load(picture.c_str()), SDL_FreeSurface);
	const int bytes = drawn->format->BytesPerPixel;
	for (int y = 0; y < drawn->h; ++y)
		for (int x = 0; x < drawn->w; ++x)
		{
			const auto* pixel =
				static_cast<const unsigned char*>(drawn->pixels) + y * drawn->pitch + x * bytes;
			if (pixel[0] + pixel[1] + pixel[2] == 0)
				return true;
		}
	return false;
}

using MapRoomTest = MapTest;
}

TEST_F(MapRoomTest, TheRiverGoesOnWhereItIsPulledBeyondItsEnds)
{
	enter();
	playQuickly(any_arrival);
	for (const auto& [end, pull] : {std::pair(0.0f, 600.0f), {1e6f, -1000.0f}})
	{
		gui27_Table.tableView->setOffset(end);
		touchBegan(0, {160, 240});
		touchMoved(0, {160, 240 + pull});
		playFrame(frame_seconds);
		ASSERT_TRUE(takePicture(folder / "river.png", {100, 60, 100, 360}));
		EXPECT_FALSE(isBlackSomewhere(folder / "river.png")) << "pulled by " << pull;
		touchEnded(0, {160, 240 + pull});
		playQuickly(2);
	}
}

TEST_F(MapRoomTest, AllButtonsAtOnceKeepOffEachOtherTheScreensEdgeAndTheLevels)
{
	enter();
	playQuickly(any_arrival);
	const auto count = static_cast<int>(MapButton::rate) + 1;
	for (int i = 0; i < count; ++i)
		showMapButton(static_cast<MapButton>(i), true);
	for (const MapButton button : {MapButton::daily_video, MapButton::update, MapButton::rescue})
		setMapButtonNote(button, "88:88:88");
	playQuickly(1);

	std::vector<Rect> taken;
	for (int i = 0; i < count; ++i)
	{
		const Node& button = *mapButton(static_cast<MapButton>(i));
		taken.push_back(boxOf(*button.member("tile")));
		if (const Node* note = button.member("note"); note && note->visible)
		{
			const float foot = boxOf(*note->child(1)).y;
			taken.back().height += taken.back().y - foot;
			taken.back().y = foot;
		}
	}
	for (std::size_t i = 0; i < taken.size(); ++i)
	{
		EXPECT_TRUE(taken[i].x >= 3 && taken[i].x + taken[i].width <= 317 && taken[i].y >= 3) << i;
		for (std::size_t other = 0; other < i; ++other)
			EXPECT_FALSE(overlap(taken[i], taken[other])) << i << " on " << other;
	}

	const Rect left = boxOf(*mapButton(MapButton::offers)->member("tile"));
	const Rect right = boxOf(*mapButton(MapButton::mail)->member("tile"));
	const float half = frameSize("Level_closed_big").width / 2;
	for (int level = MIN_MAPID; level <= MAX_MAPID; ++level)
	{
		const float x = levelPoint(level).x;
		EXPECT_TRUE(x - half > left.x + left.width && x + half < right.x) << level;
	}
}

TEST_F(MapRoomTest, TheFirstLevelAndItsStarsLieUnderNothingWhereTheRiverBegins)
{
	standAt(1030);
	enter();
	playQuickly(any_arrival);
	gui27_Table.tableView->setOffset(0);
	const Node& level = *levelNode(MIN_MAPID);
	const Rect stone = boxOf(*level.member("button"));
	EXPECT_GT(
		boxOf(*level.member("stars")->child(1)).y, boxOf(*gui27_Table.gameLayer->member("jetty")).height);
	for (int i = 0; i <= static_cast<int>(MapButton::rate); ++i)
	{
		showMapButton(static_cast<MapButton>(i), true);
		const Rect tile = boxOf(*mapButton(static_cast<MapButton>(i))->member("tile"));
		EXPECT_FALSE(overlap(stone, tile)) << i;
	}
}

TEST_F(MapRoomTest, ACallForHelpLiesUnderNoLevelAndNotUnderTheBoat)
{
	enter();
	g_client.player->mMissionMgr.RescueMissionTrigger(1008, wallSeconds());
	for (const RescueMission& day : RescueConf())
	{
		const auto target = static_cast<int>(day.target);
		gui27_Table.currentUnit = target - 1;
		rebuildPages();
		moveship(target);
		const Rect call = boxOf(*pageOf(target)->member("call"));
		for (const int level : {target - 1, target, target + 1})
			EXPECT_FALSE(overlap(call, boxOf(*levelNode(level)->member("closed")))) << target;
		const Point boat = pageOf(target)->toScreen()(levelPoint(target - 1));
		EXPECT_FALSE(overlap(call, {boat.x - 26, boat.y + 16, 52, 56})) << target;
	}
}

TEST_F(MapRoomTest, TheCloudOfTheNextStormLiesNotUnderTheBoat)
{
	enter();
	for (const int before : {1083, 1099, 1133, 1211, 1296, 1357})
	{
		gui27_Table.currentUnit = before;
		getShowStormMapId(before);
		rebuildPages();
		moveship(before);
		const Point boat = pageOf(before)->toScreen()(levelPoint(before));
		EXPECT_FALSE(overlap(boxOf(*pageOf(before)->member("cloud")), {boat.x - 26, boat.y + 16, 52, 56}))
			<< before;
	}
}

TEST(Story, EveryStretchIsToldOfByFacesThatExist)
{
	std::set<int> told;
	for (const auto& story : nlohmann::json::parse(readFile(assetFile("texts/dialogues.json")).value()))
	{
		told.insert(story.at("level").get<int>());
		for (const auto& line : story.at("lines"))
		{
			const std::string speaker = line.at("speaker");
			EXPECT_TRUE(frameExists("Story_" + speaker + "_" + line.value("mood", "glad"))) << line;
		}
	}
	for (int first = MIN_MAPID + GATE_WAY_MAX; first <= MAX_MAPID; first += GATE_WAY_MAX)
		EXPECT_TRUE(told.contains(first)) << first;
}
