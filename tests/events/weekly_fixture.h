// A player on the map in March 2026, with the game's own server behind the events' screens.
#pragma once

#include "engine/scene/touch.h"
#include "engine/settings.h"
#include "game_fixture.h"
#include "player/client.h"
#include "player/player.h"
#include "rules/calendar.h"
#include "rules/events/weekly_events.h"
#include "runtime/screens/events.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/updates.h"
#include "runtime/text/texts.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/scenes.h"
#include "server/event_standings.h"
#include "server/neighbours.h"

#include <algorithm>

// In March 2026.
constexpr int monday = 2, tuesday = 3, friday = 6, saturday = 7, sunday = 8, next_tuesday = 10;

struct WeeklyScreensTest : WholeGameTest
{

	WeeklyScreensTest()
	{
		startAndLogIn();
		setSetting("DailyTipToday", 1); // the calendar stays shut
		enterMap();
	}

	static void enterMap(int focus = 0, bool new_level = false)
	{
		switchScene("loadScene");
		playQuickly(0.1);
		switchScene("gateScene", [=](Node&) { gui27Init(new_level, focus); });
		playQuickly(10);
	}

	static void beOn(int day, int hour = 12)
	{
		setWallTime(static_cast<double>(localTime(2026, 3, day, hour)));
		playQuickly(30);
	}

	static void onTheServer(const std::function<void(PlayerData&)>& change)
	{
		ownServer()->changeLastPlayer(change);
		playQuickly(1);
	}

	static void standAt(int highest)
	{
		onTheServer(
			[highest](PlayerData& me)
			{
				me.basic.MaxMap = highest;
				for (int level = MIN_MAPID; level <= highest; ++level)
					me.levels[level] = {.mapId = level, .honorPve = level < highest ? 1 : -1};
			});
	}

	static void havePlayed(int level, std::int64_t score, std::int64_t collected)
	{
		onTheServer([=](PlayerData& me)
			{ bookRun(me, {.mapId = level, .scorePve = score, .record = collected}, wallSeconds()); });
	}

	static void befriend(int count)
	{
		onTheServer(
			[count](PlayerData& me)
			{
				for (std::int64_t id = first_neighbour; id < first_neighbour + count; ++id)
					me.friends[id] = {.FriendId = id, .FriendName = "friend"};
			});
	}

	static void open(int level)
	{
		level == weekday_level ? gui31_init(nullptr) : gui32_init(nullptr);
		playQuickly(2);
	}

	static void press(std::string_view name, double then_wait = 1.5) { ::press(name, then_wait); }

	static std::string rank(int place) { return text(151) + std::to_string(place) + text(153); }
	static std::int64_t playsLeft(int level) { return g_client.player->mActMgr.playsLeft(level); }
};
