// A player's card on the map, with the game's own server behind it.
#include "core/clock.h"
#include "engine/frame_loop.h"
#include "engine/widgets.h"
#include "game.h"
#include "own_server.h"
#include "player/client.h"
#include "player/player.h"
#include "rules/calendar.h"
#include "runtime/reports.h"
#include "runtime/screens/social.h"
#include "runtime/texts.h"
#include "server/neighbours.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

namespace
{
const CommonSocialData stranger{.FriendId = first_neighbour, .FriendName = "Mali", .MaxMapId = 1024};

struct PlayerCardTest : testing::Test
{
	PlayerCardTest()
	{
		setWallTime(static_cast<double>(localTime(2026, 3, 2, 9)));
		std::string name = testing::TempDir() + "lotus_card_XXXXXX";
		folder = mkdtemp(name.data());
		openGame({.data = folder, .server = "", .near_server = true});
		playQuickly(6);
		press("Login02_04", 6);
	}
	~PlayerCardTest() override
	{
		abandonGame();
		useSystemClock();
		std::filesystem::remove_all(folder);
	}

	static void press(std::string_view handler, double then_wait = 0.8)
	{
		for (Button* button : visibleButtons())
			if (button->handler_name == handler && canBePressed(*button))
			{
				button->tap();
				return playQuickly(then_wait);
			}
		ADD_FAILURE() << "cannot be pressed: " << handler;
	}
	static bool has(const char* part, const std::string& entry)
	{
		const nlohmann::json all = screenReport()[part];
		return std::find(all.begin(), all.end(), entry) != all.end();
	}
	static void open(const CommonSocialData& player, CardMode mode)
	{
		showPlayerInfo(nullptr, player, mode);
		playQuickly(2);
	}
	static void write(const std::string& words)
	{
		press("writeWords");
		textTyped(words);
		press("XCmenu34_04");
	}

	std::filesystem::path folder;
};
}

TEST_F(PlayerCardTest, AStrangerIsAskedAndAFriendGetsEnergyOnceADay)
{
	open(stranger, CardMode::ask_friend);
	EXPECT_TRUE(has("texts", "24"));
	press("XCmenu34_02");
	EXPECT_TRUE(has("texts", text(1370)));
	EXPECT_FALSE(has("popups", "Gui40"));

	open(stranger, CardMode::ask_friend);
	press("XCmenu34_02");
	EXPECT_TRUE(has("popups", "Gui40")) << "asked a moment ago: nothing is sent";

	playQuickly(60); // the neighbour says yes
	for (const int toast : {1340, 1343})
	{
		open(stranger, CardMode::ask_friend);
		EXPECT_FALSE(has("buttons", "XCmenu34_02"));
		press("XCmenu34_03");
		EXPECT_TRUE(has("texts", text(toast))) << toast;
		EXPECT_FALSE(has("popups", "Gui40"));
	}

	open(stranger, CardMode::view);
	open({}, CardMode::view);
	EXPECT_FALSE(has("popups", "Gui40"));
}

TEST_F(PlayerCardTest, OnlyWhatWasTypedBecomesThePlayersWords)
{
	const std::string too_long_to_show(100, 'W');
	struct Case
	{
		std::string typed, kept;
		int toast;
	};
	const Case cases[] = {{"", "", 1335}, {"100%", "", 1336},
		{too_long_to_show + "more", too_long_to_show, 1335}, {"", too_long_to_show, 1335}};
	for (const Case& each : cases)
	{
		SCOPED_TRACE(each.typed);
		open(getMyCommonSocialData(), CardMode::own);
		write(each.typed);
		EXPECT_TRUE(has("texts", text(each.toast)));
		EXPECT_EQ(has("popups", "Gui40"), each.toast == 1336);
		playQuickly(3);
		EXPECT_EQ(ownServer()->lastPlayer()->basic.PersonalWords, each.kept);
	}
}
