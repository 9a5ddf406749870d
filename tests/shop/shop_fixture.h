// A game without a network whose player stands on the map, for tests of the shops' screens.
#pragma once

#include "core/clock.h"
#include "engine/frame_loop.h"
#include "engine/widgets.h"
#include "game.h"
#include "player/client.h"
#include "player/player.h"
#include "rules/calendar.h"
#include "runtime/reports.h"
#include "runtime/scenes.h"
#include "runtime/screens/world_map.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

#include <filesystem>

struct ShopTest : testing::Test
{
	using Layouts = std::vector<std::string>;

	ShopTest()
	{
		constexpr double opening_seconds = 6;
		setWallTime(localTime(2026, 3, 2, 9)); // a Monday
		std::string name = testing::TempDir() + "lotus_shop_XXXXXX";
		folder = mkdtemp(name.data());
		openGame({.data = folder, .server = "", .offline = true});
		playQuickly(opening_seconds);
		enterMap();
	}
	~ShopTest() override
	{
		abandonGame();
		useSystemClock();
		std::filesystem::remove_all(folder);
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

	static Layouts popups() { return screenReport()["popups"].get<Layouts>(); }

	static std::vector<Button*> pressable(std::string_view handler)
	{
		std::vector<Button*> found;
		for (Button* button : visibleButtons())
			if (button->handler_name == handler && canBePressed(*button))
				found.push_back(button);
		return found;
	}

	static void press(std::string_view handler, double then_wait = 0.5)
	{
		const std::vector<Button*> buttons = pressable(handler);
		ASSERT_FALSE(buttons.empty()) << handler;
		buttons.front()->tap();
		playQuickly(then_wait);
	}

	std::filesystem::path folder;
};
