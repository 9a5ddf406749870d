// A game without a server, on a Monday, whose player can be put anywhere on the river.
#pragma once

#include "game_fixture.h"
#include "player/client.h"
#include "player/player.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/map_table.h"
#include "runtime/ui/scenes.h"

#include <filesystem>

constexpr double any_arrival = 8; // s; enough for the stars, the boat and a story

struct MapTest : WholeGameTest
{
	MapTest() { startWithoutServer(); }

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

	static void leave()
	{
		switchScene("loadScene");
		playFrame(frame_seconds);
	}
};
