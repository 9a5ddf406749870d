// A player's card on the map, with the game's own server behind it.
#include "engine/text/text_field.h"
#include "game_fixture.h"
#include "player/client.h"
#include "player/player.h"
#include "rules/calendar.h"
#include "runtime/screens/social.h"
#include "runtime/text/texts.h"
#include "server/neighbours.h"

namespace
{
const CommonSocialData stranger{.FriendId = first_neighbour, .FriendName = "Mali", .MaxMapId = 1024};

struct PlayerCardTest : WholeGameTest
{
	PlayerCardTest() { startAndLogIn(); }

	static void press(std::string_view name, double then_wait = 0.8) { ::press(name, then_wait); }
	static void open(const CommonSocialData& player, CardMode mode)
	{
		showPlayerInfo(nullptr, player, mode);
		playQuickly(2);
	}
	static void write(const std::string& words)
	{
		press("words.write");
		textTyped(words);
		press("player_card.save_words");
	}
};
}

TEST_F(PlayerCardTest, AStrangerIsAskedAndAFriendGetsEnergyOnceADay)
{
	open(stranger, CardMode::ask_friend);
	EXPECT_TRUE(reads("24"));
	press("player_card.ask_to_be_friends");
	EXPECT_TRUE(reads(text(1370)));
	EXPECT_FALSE(isOpen("Gui40"));

	open(stranger, CardMode::ask_friend);
	press("player_card.ask_to_be_friends");
	EXPECT_TRUE(isOpen("Gui40")) << "asked a moment ago: nothing is sent";

	playQuickly(60); // the neighbour says yes
	for (const int toast : {1340, 1343})
	{
		open(stranger, CardMode::ask_friend);
		EXPECT_FALSE(pressable("player_card.ask_to_be_friends"));
		press("player_card.send_energy");
		EXPECT_TRUE(reads(text(toast))) << toast;
		EXPECT_FALSE(isOpen("Gui40"));
	}

	open(stranger, CardMode::view);
	open({}, CardMode::view);
	EXPECT_FALSE(isOpen("Gui40"));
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
		EXPECT_TRUE(reads(text(each.toast)));
		EXPECT_EQ(isOpen("Gui40"), each.toast == 1336);
		playQuickly(3);
		EXPECT_EQ(ownServer()->lastPlayer()->basic.PersonalWords, each.kept);
	}
}
