// A level as its player meets it: the real game without a window, and a finger.
#pragma once

#include "board/attempt.h"
#include "board/game.h"
#include "engine/frame_loop.h"
#include "engine/scene/touch.h"
#include "engine/scene/widgets.h"
#include "game.h"
#include "level/belongings.h"
#include "own_folder.h"
#include "player/client.h"
#include "player/player.h"
#include "playtest/button_names.h"
#include "rules/cooldown_ids.h"
#include "rules/shop/gifts.h"
#include "runtime/reports.h"
#include "runtime/screens/level.h"

#include <gtest/gtest.h>

#include <algorithm>

struct LevelTest : testing::Test
{
	LevelTest()
	{
		openGame({.data = folder, .server = "", .offline = true, .debug = false});
		playQuickly(5);
		// Without this record the super pack would be offered whenever the moves run out.
		g_client.player->mCooldownMgr.AddCoolDownInfo(
			composedCooldown(COOL_EVENT_ITEM_NUM_USE, GIFT_SUPER), COOLDOWN_INFI);
	}
	~LevelTest() override
	{
		abandonGame();
		std::filesystem::remove_all(folder);
	}

	static void open(int level)
	{
		startLevel(level);
		playQuickly(8);
		ASSERT_EQ(PGameData.gameState, PGameStateTypeGamePlaying);
	}

	static void own(int item, int count)
	{
		g_client.player->mPackageMgr.addItem(item, count);
		if (PGameData.combat)
			reSetViewItemCount(item);
	}

	static void tap(Point at)
	{
		constexpr double frame = 1.0 / 60;
		touchBegan(0, at);
		playFrame(frame);
		touchEnded(0, at);
		playFrame(frame);
	}

	static void tapBooster(int item)
	{
		const Button* button = PGameData.items.at(item).node->member<Button>("button");
		tap(middleOnScreen(*button));
	}

	static Button* button(std::string_view name) // as in scripts
	{
		const std::vector<Button*> buttons = visibleButtons();
		const auto found = std::ranges::find(buttons, handlerOf(name), &Button::handler_name);
		return found == buttons.end() ? nullptr : *found;
	}

	static void press(std::string_view name)
	{
		const Button* shown = button(name);
		ASSERT_TRUE(shown && canBePressed(*shown)) << name;
		tap(middleOnScreen(*shown));
	}

	const std::filesystem::path folder = ownFolder("lotus_level");
};
