// A gift comes once, for the video that was watched, whatever happens around it.
#include "shop/shop_fixture.h"

#include "board/attempt.h"
#include "board/game.h"
#include "core/assets.h"
#include "level/battle_screen.h"
#include "runtime/screens/level.h"
#include "runtime/screens/rewards.h"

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
	EXPECT_TRUE(allPressable("XCMenu10_07").empty());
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
	press("XCMenu10_07");
	press("XCmenu27_672", 7);
	EXPECT_TRUE(isOpen("TrialVideo"));
	EXPECT_FALSE(says(please_wait));
}

TEST_F(VideoScreenTest, TheShipsOfferDoesNotStayBehindTheResult)
{
	ASSERT_TRUE(playLevelRecord(assetFile("levels/1020.json")));
	playQuickly(8);
	showAdsShipInGame();
	playQuickly(2);
	press("XCMenu10_07");
	ASSERT_EQ(popups(), Layouts{"Gui27.67"});
	clearGameViewElemenets();
	EXPECT_EQ(popups(), Layouts{});
}
