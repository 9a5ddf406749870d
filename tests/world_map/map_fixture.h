// A game without a server, on a Monday, whose player can be put anywhere on the river.
#pragma once

#include "core/clock.h"
#include "engine/frame_loop.h"
#include "engine/widgets.h"
#include "game.h"
#include "player/client.h"
#include "player/player.h"
#include "runtime/map_table.h"
#include "runtime/reports.h"
#include "runtime/scenes.h"
#include "runtime/screens/world_map.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

#include <filesystem>

constexpr double opening_seconds = 6;
constexpr double any_arrival = 8; // stars, boat and story

struct MapTest : testing::Test
{
	MapTest()
	{
		setWallTime(1'772'442'000);
		std::string name = testing::TempDir() + "lotus_map_XXXXXX";
		folder = mkdtemp(name.data());
		openGame({.data = folder, .server = "", .offline = true});
		playQuickly(opening_seconds);
	}
	~MapTest() override
	{
		abandonGame();
		useSystemClock();
		std::filesystem::remove_all(folder);
	}

	// All levels below were won with two stars.
	void standAt(int level)
	{
		PlayerAbstract& player = *g_client.player;
		player.mBasicInfo.unit.MaxMap = level;
		for (int below = MIN_MAPID; below <= level; ++below)
		{
			if (!player.mMapMgr.getUnit(below))
				player.mMapMgr.addMap(below);
			player.mMapMgr.getUnit(below)->honorPve = below < level ? 2 : -1;
		}
	}

	void enter(bool new_level = false, int focus = 0)
	{
		switchScene("gateScene", [=](Node&) { gui27Init(new_level, focus); });
		playFrame(frame_seconds);
	}

	std::filesystem::path folder;
};

inline Button* pressable(std::string_view handler)
{
	for (Button* button : visibleButtons())
		if (button->handler_name == handler && canBePressed(*button))
			return button;
	return nullptr;
}

inline void press(std::string_view handler, double then_wait = 0.5)
{
	Button* button = pressable(handler);
	ASSERT_TRUE(button) << handler;
	button->tap();
	playQuickly(then_wait);
}

inline bool isShown(const std::string& words)
{
	const auto texts = screenReport()["texts"];
	return std::find(texts.begin(), texts.end(), words) != texts.end();
}
