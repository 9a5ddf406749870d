// What the stores show and let be pressed. What they sell is played through in tests/play/shop/.
#include "engine/settings.h"
#include "rules/cooldown_ids.h"
#include "rules/shop/gifts.h"
#include "runtime/names.h"
#include "runtime/screens/payments.h"
#include "runtime/screens/shop.h"
#include "runtime/state/map_table.h"
#include "runtime/state/updates.h"
#include "runtime/text/texts.h"
#include "shop/item_popup.h"
#include "shop_fixture.h"

#include <algorithm>
#include <utility>

namespace
{
void setEnergy(std::int64_t points)
{
	GetBasicInfo().addStamina(points - GetBasicInfo().getStamina(wallSeconds()), wallSeconds());
}
}

TEST_F(ShopTest, TheWayToPayIsRememberedUntilTheGoldTabIsPressed)
{
	const VersionNotice before = std::exchange(checkUpdateData, {.checking = 0});
	const std::string by_wallet = textWith(3093, {500}), by_play_store = textWith(3093, {1050});
	win07_init();
	playQuickly(1);
	allPressable("currency_store.way_to_pay").at(2)->tap();
	press("currency_store.close");
	win07_init();
	win07_init(coin_page); // it is open already
	playQuickly(1);
	EXPECT_TRUE(reads(by_wallet) && !reads(by_play_store));
	press("currency_store.gold_tab");
	EXPECT_TRUE(reads(by_play_store));
	checkUpdateData = before;
}

TEST_F(ShopTest, TheQuantityStaysWithinWhatCanBeBought)
{
	struct Case
	{
		int item, steps, quantity;
		const char* total;
	};
	for (const Case& each :
		{Case{110000001, 5, 2, "300"}, Case{110000009, -3, 1, "20"}, Case{110000008, 300, 255, "765,000"}})
	{
		win17_11_init(each.item);
		playQuickly(1);
		for (int step = 0; step < std::abs(each.steps); ++step)
			buttonHandler(handlerOf(each.steps > 0 ? "item.more" : "item.less"))(0, nullptr);
		EXPECT_EQ(getBuyNum(), each.quantity);
		EXPECT_TRUE(reads(each.total)) << each.total;
		EXPECT_EQ(allPressable("item.more").empty(), each.quantity == 2);
	}
}

TEST_F(ShopTest, ATimedPackageIsOfferedOnlyWhileItsSaleRuns)
{
	constexpr int package = 140000001, row = 14;
	win18_05_init(package);
	EXPECT_EQ(popups(), Layouts{});

	g_client.player->mCooldownMgr
		.AddCoolDownInfo(composedCooldown(COOL_EVENT_ITEM_TIME_SALE, row), COOLDOWN_DAY, 1)
		.second->EndTime = wallSeconds() + 86400 + 1;
	win27_22_init(3);
	playQuickly(0.5);
	EXPECT_TRUE(reads("2" + text(99)) && reads("88"));
	press("store.close", 2);

	win18_05_init(package);
	playQuickly(1);
	EXPECT_TRUE(reads("1" + text(99)) && reads("x3") && reads("x2"));
	press("timed_pack.buy");
	EXPECT_EQ(popups(), (Layouts{"Gui18.05", "Gui07.3"}));

	buyPropCallback(true, package); // the calendar that has offered it is closed
	playQuickly(0.1);
	EXPECT_TRUE(says(1322));
	EXPECT_EQ(popups(), Layouts{"Gui07.3"});
}

TEST_F(ShopTest, OffersFollowTheEnergyButtonForWhoHasRunOutLate)
{
	struct Case
	{
		int level, energy;
		Layouts opened;
	};
	setWallTime(localTime(2026, 3, 8, 9)); // a Sunday
	g_client.player->mCooldownMgr.AddCoolDownInfo(
		composedCooldown(COOL_EVENT_ITEM_NUM_USE, GIFT_VIP), COOLDOWN_INFI);
	for (const Case& each : {Case{1026, 4, {"Gui27.25", "Gui04.6", "Gui09"}}, Case{1025, 4, {"Gui27.25"}},
			 Case{1026, 5, {"Gui27.25"}}})
	{
		gui27_Table.currentUnit = each.level;
		setEnergy(each.energy);
		press("map.energy");
		EXPECT_EQ(popups(), each.opened);
		leaveMap();
		enterMap();
	}
}

TEST_F(ShopTest, WhoLeavesWithoutEnergyHearsOfTheRescueOnceInSixHours)
{
	const std::int64_t start = wallSeconds();
	g_client.player->mMissionMgr.AddMission(
		{.missionId = 1, .dateStart = start - 1, .dateEnd = start + 86400});
	const auto reminds = [start](int hour, int energy)
	{
		setWallTime(start + hour * 3600);
		setEnergy(energy);
		win27_25_init(false);
		playQuickly(1);
		press("energy.close");
		return settingNumber("ShowMissionSceneOldTime") >= start + hour * 3600;
	};
	EXPECT_FALSE(reminds(0, 5));
	EXPECT_TRUE(reminds(1, 4));
	EXPECT_FALSE(reminds(6, 4));
	EXPECT_TRUE(reminds(8, 4));
	EXPECT_FALSE(reminds(25, 4));
}

TEST_F(ShopTest, WhoGoesOnToTheLevelHearsNothingOfTheRescue)
{
	g_client.player->mMissionMgr.AddMission(
		{.missionId = 1, .dateStart = wallSeconds() - 1, .dateEnd = wallSeconds() + 86400});
	g_client.player->mMapMgr.addMap(MIN_MAPID);
	popUpGateWayView(MIN_MAPID, *gui27_Table.gameLayer);
	setEnergy(5);
	win27_25_init(true);
	playQuickly(1);
	press("energy.play_level", 0.1);
	EXPECT_FALSE(GetBasicInfo().hasStamina(5, wallSeconds()));
	EXPECT_EQ(popups(), Layouts{"Gui24"});
	EXPECT_EQ(settingNumber("ShowMissionSceneOldTime"), 0);
}

TEST_F(ShopTest, TheChoiceOfPaymentGoesByPriceAndProduct)
{
	PaymentInfo = {14, 6, "moves", 0, 1};
	showDiffPayChoice(nullptr, "moves", 6, 1);
	playQuickly(1);
	EXPECT_TRUE(reads("¥6.00") && reads("¥4.80"));
	showDiffPayChoice(nullptr, "moves", 60, 5);
	playQuickly(1);
	EXPECT_TRUE(allPressable("pay_choice.by_bill").empty());

	PaymentInfo[0] = "3"; // a gold pack
	showDiffPayChoice(nullptr, "gold", 6);
	playQuickly(1);
	EXPECT_FALSE(reads("¥6.00"));
	press("pay_choice.by_bill");
	EXPECT_EQ(popups(), (Layouts{"Gui07.2", "Gui07.3"}));
	PaymentInfo.clear();
}
