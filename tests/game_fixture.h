// The whole game without a window, on a Monday morning: and a player who presses and reads.
#pragma once

#include "core/clock.h"
#include "engine/frame_loop.h"
#include "engine/scene/touch.h"
#include "engine/scene/widgets.h"
#include "game.h"
#include "own_folder.h"
#include "own_server.h"
#include "playtest/button_names.h"
#include "rules/calendar.h"
#include "runtime/reports.h"
#include "runtime/text/texts.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

#include <algorithm>

using Layouts = std::vector<std::string>;

inline Layouts popups()
{
	return screenReport()["popups"].get<Layouts>();
}

inline bool isOpen(const std::string& layout)
{
	return std::ranges::count(popups(), layout) > 0;
}

inline std::ptrdiff_t timesRead(const std::string& words)
{
	return std::ranges::count(screenReport()["texts"].get<std::vector<std::string>>(), words);
}

inline bool reads(const std::string& words)
{
	return timesRead(words) > 0;
}

inline bool says(int text_number)
{
	return reads(text(text_number));
}

// Buttons have the names that they have in scripts (button_names.h).
inline std::vector<Button*> allPressable(std::string_view name)
{
	std::vector<Button*> buttons = visibleButtons();
	std::erase_if(buttons, [handler = handlerOf(name)](const Button* button)
		{ return button->handler_name != handler || !canBePressed(*button); });
	return buttons;
}

inline Button* pressable(std::string_view name)
{
	const std::vector<Button*> buttons = allPressable(name);
	return buttons.empty() ? nullptr : buttons.front();
}

inline void press(std::string_view name, double then_wait = 0.5)
{
	const Button* button = pressable(name);
	ASSERT_TRUE(button) << name << " cannot be pressed on " << screenReport()["popups"];
	const Point middle = middleOnScreen(*button);
	touchBegan(0, middle);
	touchEnded(0, middle);
	playQuickly(then_wait);
}

constexpr double opening_seconds = 6;

struct WholeGameTest : testing::Test
{
	WholeGameTest() { setWallTime(static_cast<double>(localTime(2026, 3, 2, 9))); }
	~WholeGameTest() override
	{
		abandonGame();
		setNetworkConditions({});
		useSystemClock();
		std::filesystem::remove_all(folder);
	}

	void startWithoutServer() const
	{
		openGame({.data = folder, .server = "", .offline = true});
		playQuickly(opening_seconds);
	}

	void startAndLogIn() const
	{
		openGame({.data = folder, .server = "", .near_server = true});
		playQuickly(opening_seconds);
		press("login.play_as_guest", 6);
	}

	const std::filesystem::path folder = ownFolder("lotus_game");
};
