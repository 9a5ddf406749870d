// The desk's sheet in the real game: it lies over everything, waits as long as it must, and costs no time.
#include "board/attempt.h"
#include "engine/scene/touch.h"
#include "game_fixture.h"
#include "phone/phone.h"
#include "player/link/link.h"
#include "player/player.h"
#include "rules/shop/products.h"
#include "runtime/screens/account.h"
#include "runtime/screens/level.h"
#include "runtime/screens/payments.h"
#include "runtime/screens/shop.h"
#include "runtime/state/tables.h"

struct TrialSheetTest : WholeGameTest
{
	TrialSheetTest() { startAndLogIn(); }

	static void order()
	{
		buyTheDiamond(102, "", PAY_TYPE_GOOGLE_PLAY);
		playQuickly(1);
	}
	static bool gameWaits() { return StopShowCloseTip(); }
};

TEST_F(TrialSheetTest, TheBackKeyCancelsAndANewSceneDoesNot)
{
	order();
	pressBackKey();
	playQuickly(1);
	EXPECT_FALSE(isCashDeskOpen());
	EXPECT_FALSE(gameWaits());
	EXPECT_EQ(GetBasicInfo().unit.Gold, 0);

	order();
	startLevel(1001);
	playQuickly(8);
	waitForAnswer();
	press("payment.pay");
	EXPECT_EQ(GetBasicInfo().unit.Gold, 400);
}

TEST_F(TrialSheetTest, TheSheetNamesTheGoods)
{
	const struct
	{
		std::function<void()> buy;
		const char* goods;
	} purchases[] = {
		{[] { buyTheDiamond(1, for_newbie_pack, PAY_TYPE_GOOGLE_PLAY); }, "ชุดมือใหม่"},
		{[] { buyIAPStart(AppStoreGift1); }, "ชุดมือใหม่"},
		{[] { cBuyTheDiamond("37", "4", "", PAY_TYPE_NONE, 0); }, "ชุดมือใหม่"},
		{[] { cBuyTheDiamond("18", "2", "", PAY_TYPE_NONE, 0); }, "ชุดไอเทมลดราคา"},
		{[] { cBuyTheDiamond("14", "6", "", PAY_TYPE_NONE, 0); }, "+5 ตาเดิน"},
		{[] { buyTheDiamond(102, "", PAY_TYPE_GOOGLE_PLAY); }, "ทอง 400"},
	};
	for (const auto& purchase : purchases)
	{
		purchase.buy();
		playQuickly(1);
		EXPECT_TRUE(reads(purchase.goods)) << purchase.goods;
		press("payment.cancel", 1);
	}
}

TEST_F(TrialSheetTest, ThePromptSellsAFirstPackWithItsBonusAndCloses)
{
	std::int64_t gold = 0;
	for (const int pack : {1440, 820})
	{
		win07_1_init(gold_page);
		playQuickly(1);
		EXPECT_EQ(SceneTable.goStoreScene.member<Label>("amount")->text(), pack == 1440 ? "1,440" : "820");
		press("top_up.buy");
		playQuickly(1);
		press("payment.pay");
		playQuickly(3);
		gold += pack;
		EXPECT_FALSE(SceneTable.goStoreScene);
		EXPECT_EQ(GetBasicInfo().unit.Gold, gold);
		EXPECT_EQ(ownServer()->lastPlayer()->basic.Gold, gold);
	}
}

TEST_F(TrialSheetTest, TheLevelsClockAndTheWaitStandStill)
{
	int timed = MIN_MAPID;
	do
	{
		startLevel(++timed);
		playQuickly(1);
	} while (PGameData.gameType != pGAMETYPE_TIME);
	playQuickly(10);
	const int left = PGameData.lastTime;
	ASSERT_GT(left, 25);
	order();
	setNetworkConditions({.delay = 100}); // any word of the server ends a wait
	playQuickly(25);
	EXPECT_NEAR(PGameData.lastTime, left, 1);
	press("payment.never_answer");
	playQuickly(10);
	EXPECT_TRUE(gameWaits());
	playQuickly(10);
	EXPECT_FALSE(gameWaits());
	EXPECT_NEAR(PGameData.lastTime, left - 20, 2);
}
