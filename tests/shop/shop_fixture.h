// A game without a network whose player stands on the map, for tests of the shops' screens.
#pragma once

#include "game_fixture.h"
#include "player/client.h"
#include "player/player.h"
#include "rules/calendar.h"
#include "runtime/screens/world_map.h"
#include "runtime/ui/scenes.h"

#include <filesystem>

struct ShopTest : WholeGameTest
{

	ShopTest()
	{
		startWithoutServer();
		enterMap();
	}

	static void enterMap()
	{
		switchScene("gateScene", [](Node&) { gui27Init(); });
		playQuickly(2);
	}

	static void leaveMap()
	{
		switchScene("loadScene");
		playQuickly(0.1);
	}
};
