// The list of friends and the search for new ones, on the map, with the game's own server behind them.
#include "engine/text/text_field.h"
#include "engine/window.h"
#include "game_fixture.h"
#include "player/client.h"
#include "player/player.h"
#include "player/social/strangers.h"
#include "rules/gift_switch.h"
#include "rules/protocol/result_codes.h"
#include "runtime/screens/social.h"
#include "runtime/text/texts.h"
#include "runtime/ui/back_key.h"
#include "runtime/ui/popup.h"
#include "server/neighbours.h"
#include "social/friend_rows.h"

namespace
{
using Ids = std::vector<std::int64_t>;

constexpr std::int64_t noon = 20'514 * ONE_DAY_SEC + ONE_DAY_SEC / 2;

struct FriendScreensTest : WholeGameTest
{
	FriendScreensTest()
	{
		setWallTime(noon);
		startAndLogIn();
	}

	// The first button of this kind that can be pressed, once older toasts have gone.
	static void press(std::string_view name)
	{
		playQuickly(2);
		::press(name, 0.6);
	}

	static void befriend(int neighbours)
	{
		ownServer()->changeLastPlayer(
			[neighbours](PlayerData& data)
			{
				for (std::int64_t id = first_neighbour; id < first_neighbour + neighbours; ++id)
					data.friends[id] = {.FriendId = id};
			});
		playQuickly(6);
	}
	static Ids giftedOnServer()
	{
		const PlayerData kept = *ownServer()->lastPlayer();
		Ids ids;
		for (const auto& [id, one] : kept.friends)
			if (one.PeachTime > 0)
				ids.push_back(id);
		return ids;
	}
	static void searchFor(const std::string& typed)
	{
		win0503_init();
		press("add_friends.search_tab");
		TextField& field =
			*rootLayer()->children().back()->children().front()->member<TextField>("iptPlyerId");
		field.type(typed);
		press("add_friends.search");
	}
	static Records<FriendRecord>& friends() { return g_client.player->mSocialMgr.units; }
};
}

TEST_F(FriendScreensTest, IntimateFriendsComeFirstThenLevelsStarsAndIds)
{
	friends() = {{1, {.FriendId = 1, .MaxMapId = 1010, .MaxStart = 20}},
		{2, {.FriendId = 2, .MaxMapId = 1010, .MaxStart = 25}},
		{3, {.FriendId = 3, .MaxMapId = 1002, .Intimate = 1}},
		{4, {.FriendId = 4, .MaxMapId = 1010, .MaxStart = 20}},
		{5, {.FriendId = 5, .MaxMapId = 1011, .MaxStart = 11}}};
	std::vector<std::pair<std::int64_t, int>> rows;
	for (const FriendRow& row : buildFriendRows())
		rows.emplace_back(row.FriendId, row.place);
	EXPECT_EQ(rows, (decltype(rows){{g_client.GetPlayerId(), 0}, {3, 0}, {5, 1}, {2, 2}, {1, 3}, {4, 4}}));

	const std::int64_t midnight = giftDayOf(noon) * ONE_DAY_SEC;
	friends()[1].PeachTime = midnight - 60;
	friends()[2].PeachTime = friends()[3].PeachTime = midnight;
	const Ids drawn = drawFriendsForGifts(20);
	EXPECT_EQ(std::set(drawn.begin(), drawn.end()), (std::set<std::int64_t>{1, 4, 5}));
	EXPECT_EQ(drawFriendsForGifts(2).size(), 2u);
}

TEST_F(FriendScreensTest, TwentyGiftsADayAndNoRefusalIsCalledASuccess)
{
	win05_init();
	EXPECT_FALSE(pressable("friends.remove"));
	press("friends.send_to_all");
	EXPECT_TRUE(says(1236));
	befriend(200); // while the list is open

	for (const auto& [operation, button] :
		{std::pair("sendPower", "friends.send_energy"), {"sendAllPower", "friends.send_to_all"}})
	{
		ownServer()->refuseNext(operation, ERROR_INDEX);
		press(button);
		EXPECT_TRUE(says(1344) && !says(1238)) << operation;
	}
	EXPECT_EQ(giftedOnServer(), Ids{});

	press("friends.send_energy");
	EXPECT_EQ(giftedOnServer(), Ids{buildFriendRows()[1].FriendId});
	press("friends.send_to_all");
	EXPECT_TRUE(says(1238));
	EXPECT_EQ(giftedOnServer().size(), 20u);
	EXPECT_EQ(timesRead(text(1232) + "20" + text(1233) + "20/20"), 1);
	for (const char* button : {"friends.send_energy", "friends.send_to_all"})
	{
		press(button);
		EXPECT_TRUE(says(1235)) << button;
	}
}

TEST_F(FriendScreensTest, AGiftGoesToWhoIsShownAlsoAfterTheOrderHasChanged)
{
	befriend(3);
	win05_init();
	const std::vector<FriendRow> before = buildFriendRows();
	ownServer()->changeLastPlayer([&](PlayerData& data) { data.friends[before[3].FriendId].Intimate = 1; });
	press("friends.send_energy");
	const nlohmann::json texts = screenReport()["texts"];
	const auto placeOf = [&](int row)
	{ return std::find(texts.begin(), texts.end(), before[row].FriendName); };
	EXPECT_TRUE(placeOf(3) < placeOf(1));
	press("friends.send_energy");
	EXPECT_FALSE(hadGiftToday(*getCommonSocialDataWithPlayerID(before[2].FriendId)));
	EXPECT_EQ(giftedOnServer().size(), 2u);
}

TEST_F(FriendScreensTest, OnlyTickedFriendsAreDeletedAndOnlyThatIsTold)
{
	befriend(3);
	const std::int64_t first = buildFriendRows()[1].FriendId;
	win05_init();
	press("friends.remove");
	press("friends.tick");
	ownServer()->refuseNext("delFriends", ERROR_INDEX);
	press("friends.remove_ticked");
	EXPECT_FALSE(says(1239));
	press("friends.remove_ticked"); // the answer has wiped the tick
	EXPECT_EQ(friends().size(), 3u);

	for (const char* button : {"friends.tick", "friends.back", "friends.remove", "friends.remove_ticked"})
		press(button);
	EXPECT_TRUE(says(1239));
	EXPECT_EQ(friends().size(), 2u);
	EXPECT_FALSE(friends().contains(first));

	playQuickly(3);
	deleteFriendCallback(0); // a friend has left
	EXPECT_FALSE(says(1239));
}

TEST_F(FriendScreensTest, WhoAsksForAChoiceHearsOfItUnlessTheBackKeyIsPressed)
{
	befriend(2);
	std::vector<Ids> heard;
	for (const std::string_view way_out : {"friends.ask_ticked", "friends.close", "back"})
	{
		win05_init(FriendList::choose, [&heard](const Ids& chosen) { heard.push_back(chosen); });
		press("friends.tick");
		if (way_out == "back")
			pressBackKey();
		else
			press(way_out);
		playQuickly(1);
		EXPECT_FALSE(isOpen("Gui05"));
	}
	EXPECT_EQ(heard, (std::vector<Ids>{{buildFriendRows()[1].FriendId}, {}}));
}

TEST_F(FriendScreensTest, OnlyDigitsAreSearchedAndEveryAnswerIsTold)
{
	for (const char* typed : {"", "0x1F", "1e9", "-3", "2.5"})
	{
		searchFor(typed);
		EXPECT_TRUE(says(1240)) << typed;
	}
	searchFor(std::string(30, '9'));
	EXPECT_TRUE(says(1243));
	EXPECT_FALSE(pressable("add_friends.add_found"));

	befriend(1);
	const std::pair<std::int64_t, int> answers[] = {{g_client.GetPlayerId(), 1246}, {first_neighbour, 1247},
		{first_neighbour + 1, 1244}, {first_neighbour + 1, 503}};
	for (const auto& [id, toast] : answers)
	{
		searchFor(std::to_string(id));
		press("add_friends.add_found");
		EXPECT_TRUE(says(toast)) << toast;
	}
}

TEST_F(FriendScreensTest, WhoIsFoundGoesByTheNameOfTheGame)
{
	g_client.player->mWeChatFriendMgr.addAllWechatUnit(
		{.FriendId = first_neighbour, .nickname = "Elsewhere", .headmd5 = "x"});
	ASSERT_EQ(g_client.player->mWeChatFriendMgr.getWeChatInfo(first_neighbour).name, "Elsewhere");
	searchFor(std::to_string(first_neighbour));
	EXPECT_EQ(std::ssize(allPressable("add_friends.add_found")), 1);
	EXPECT_EQ(timesRead("Elsewhere"), 0);
}

TEST_F(FriendScreensTest, RecommendationsComeWhenAskedForAndEachIsAddedOnce)
{
	win0503_init();
	playQuickly(2);
	EXPECT_FALSE(pressable("add_friends.add"));
	press("add_friends.find_new");
	const auto offered = std::ssize(allPressable("add_friends.add"));
	press("add_friends.player"); // the card takes the answers for a while
	press("player_card.ask_to_be_friends");
	press("add_friends.add");
	ownServer()->refuseNext("makeFriend", ERROR_INDEX);
	press("add_friends.add");
	EXPECT_TRUE(says(1249));
	EXPECT_EQ(std::ssize(allPressable("add_friends.add")), offered - 2);
	EXPECT_EQ(timesRead(text(4074)), 1); // the refused request was not sent
	press("add_friends.add");
	EXPECT_EQ(timesRead(text(4074)), 2);

	press("add_friends.invite");
	const std::string id = std::to_string(g_client.GetPlayerId());
	EXPECT_EQ(clipboardText(), text(1241) + id + text(1242) + R"( {"ver":"1","id":")" + id + R"("})");
}

TEST_F(FriendScreensTest, OfTheQuestionsAboutAFriendOnlyEnergyIsCarriedOut)
{
	befriend(1);
	const CommonSocialData aunt = getAllSocials().front();
	win01_4_init(FriendAction::challenge, aunt);
	press("friend_question.challenge");
	EXPECT_TRUE(says(1315));
	press("friend_question.no_challenge");
	win01_4_init(FriendAction::send_energy, aunt);
	press("friend_question.send_energy");
	EXPECT_EQ(giftedOnServer(), Ids{first_neighbour});
	EXPECT_FALSE(isOpen("Gui01.4"));
}

TEST_F(FriendScreensTest, TheSwitchForGiftsGoesBothWaysAndIsKept)
{
	const auto answerYes = [](int title, int question)
	{
		win01_4_init(FriendAction::allow_gifts, {});
		playQuickly(1);
		EXPECT_TRUE(says(title) && says(question)) << title;
		press("friend_question.switch_gifts");
		EXPECT_FALSE(isOpen("Gui01.4"));
		return IsAcceptPower(ownServer()->lastPlayer()->cooldowns);
	};
	EXPECT_EQ(answerYes(558, 559), 0);
	abandonGame();
	startAndLogIn();
	ownServer()->refuseNext("setIsAcceptPower", ERROR_INDEX);
	EXPECT_EQ(answerYes(560, 561), 0) << "refused";
	EXPECT_TRUE(says(3100));
	EXPECT_EQ(answerYes(560, 561), 1);
}

TEST_F(FriendScreensTest, AnOddNameStaysOnItsOwnLine)
{
	const std::string letters(10'000, 'W');
	friends() = {{1, {.FriendId = 1, .FriendName = "<b> " + letters}},
		{2, {.FriendId = 2, .FriendName = "two\nlines"}}};
	win05_init();
	playQuickly(1);
	EXPECT_EQ(timesRead("<b> " + letters), 1);
	EXPECT_EQ(timesRead("username2"), 1);
}

TEST(Strangers, WhatIsNoPlayerIsLeftOutAndBrokenNamesAreReplaced)
{
	EXPECT_TRUE(readRecommendedPlayers("no list").empty());
	const auto read =
		readRecommendedPlayers(Value::List{7, Value::Record{{"FriendId", 9}, {"FriendName", "\xff"}}});
	ASSERT_EQ(read.size(), 1u);
	EXPECT_EQ(read[0].FriendName, "username9");
}
