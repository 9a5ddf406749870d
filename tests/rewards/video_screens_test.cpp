// A gift comes once, for the video that was watched, whatever happens around it.
#include "shop/shop_fixture.h"

#include "board/attempt.h"
#include "board/game.h"
#include "core/assets.h"
#include "engine/settings.h"
#include "level/battle_screen.h"
#include "level/result_screen.h"
#include "rules/cooldown_ids.h"
#include "runtime/screens/level.h"
#include "runtime/screens/rewards.h"
#include "runtime/ui/back_key.h"

using VideoScreenTest = ShopTest;

TEST_F(VideoScreenTest, OneVideoPlaysAtATimeAndOneThatLosesItsSceneWasLeft)
{
	std::string heard;
	const auto play = [&heard](char name)
	{ return playVideoAdStart([&heard, name] { heard += name; }, [&heard] { heard += '-'; }); };

	EXPECT_TRUE(play('a'));
	EXPECT_FALSE(play('b'));
	playQuickly(10);
	EXPECT_TRUE(play('c'));
	leaveMap();
	enterMap();
	EXPECT_TRUE(play('d'));
	playQuickly(10);
	EXPECT_EQ(heard, "a-d");
}

TEST_F(VideoScreenTest, TheShipsGiftsAreForThisLevelAndCostNoBooster)
{
	constexpr int more_moves = 110000007;
	constexpr int ships = 120;
	packageMgr& bag = g_client.player->mPackageMgr;
	bag.addItem(more_moves, 1);
	ASSERT_TRUE(playLevelRecord(assetFile("levels/1014.json")));
	playQuickly(8);
	const int moves = PGameData.gateStep.value_or(0);

	ASSERT_TRUE(canOfferAdsInGame());
	for (int ship = 0; ship < ships; ++ship)
	{
		showAdsShipInGame();
		unloadAdsShip();
		playQuickly(1.5);
	}
	EXPECT_FALSE(canOfferAdsInGame());
	EXPECT_TRUE(allPressable("level.treasure_ship").empty());
	EXPECT_GT(PGameData.gateStep, moves);
	EXPECT_EQ(bag.getItemCount(more_moves), 1);
	EXPECT_GT(bag.getTempItemCount(110000003), 0);
	EXPECT_EQ(bag.getTempItemCount(110000005) + bag.getTempItemCount(110000006), 0)
		<< "they have no cell here";
	EXPECT_TRUE(GetBasicInfo().unit.Gold == 30 || GetBasicInfo().unit.Gold == 40);
}

TEST_F(VideoScreenTest, NoWaitShinesThroughTheShipsVideo)
{
	constexpr int please_wait = 2800;
	ASSERT_TRUE(playLevelRecord(assetFile("levels/1020.json")));
	playQuickly(8);
	showAdsShipInGame();
	playQuickly(2);
	press("level.treasure_ship");
	press("video_offer.watch", 7);
	EXPECT_TRUE(isOpen("TrialVideo"));
	EXPECT_FALSE(says(please_wait));
}

TEST_F(VideoScreenTest, TheShipsOfferDoesNotStayBehindTheResult)
{
	ASSERT_TRUE(playLevelRecord(assetFile("levels/1020.json")));
	playQuickly(8);
	showAdsShipInGame();
	playQuickly(2);
	press("level.treasure_ship");
	ASSERT_EQ(popups(), Layouts{"Gui27.67"});
	clearGameViewElemenets();
	EXPECT_EQ(popups(), Layouts{});
}

TEST_F(VideoScreenTest, ABonusForAllTasksIsPromisedOnlyWhereItCanBeTaken)
{
	constexpr int words_of_the_bonus = 3456;
	Login15_01();
	playQuickly(1);
	EXPECT_FALSE(says(words_of_the_bonus));
	CooldownRecord& day =
		*g_client.player->mCooldownMgr.AddCoolDownInfo(COOL_EVENT_ADS_REWARD_DAILY, COOLDOWN_DAY, 1).second;
	day.Flag1 = day.Flag2 = 10;
	press("video_tasks.watch_short", 5); // the panel follows
	EXPECT_TRUE(says(words_of_the_bonus));
	press("video_tasks.take_bonus", 5);
	EXPECT_EQ(GetBasicInfo().unit.Gold, 10);
	press("video_tasks.close", 1);
	EXPECT_EQ(popups(), Layouts{});
}

TEST_F(WholeGameTest, WhoBuysGoldSeesNoMoreAdsBetweenScreens)
{
	constexpr int words_of_the_ad = 3462;
	openGame(
		{.data = folder, .server = "", .offline = true, .channel = ""}); // here, they also come on leaving
	playQuickly(opening_seconds);
	GetBasicInfo().unit.MaxMap = 1050;

	const auto leave = [] { OnKeyCodeBack(); };
	const auto pause = [] { press("level.pause"); };
	const auto win = [] // until luck must have brought one
	{
		for (int results = 0; results < 60; ++results)
			pveCheckView(true);
	};
	const auto brings_an_ad = [](auto change_screens)
	{
		change_screens();
		playQuickly(1.5);
		return says(words_of_the_ad);
	};
	for (const bool has_bought : {false, true})
	{
		if (has_bought)
			GetBasicInfo().addBoughtGold(60, 1);
		setSetting("lastPauseAdsTime", 0);
		ShopTest::enterMap();
		EXPECT_NE(brings_an_ad(leave), has_bought);
		startLevel(1036);
		playQuickly(8);
		EXPECT_NE(brings_an_ad(pause), has_bought);
		press("pause.go_on", 3);
		EXPECT_NE(brings_an_ad(win), has_bought);
	}
}
