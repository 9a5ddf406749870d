// Open screens follow the data and the day, and one press buys one thing.

#include "rules/cooldown_ids.h"
#include "rules/shop/gifts.h"
#include "rules/shop/mall.h"
#include "rules/shop/products.h"
#include "rules/shop/purchases.h"
#include "runtime/screens/rewards.h"
#include "runtime/screens/shop.h"
#include "runtime/ui/following.h"
#include "runtime/ui/popup.h"
#include "shop/item_popup.h"
#include "shop_fixture.h"

namespace
{
constexpr std::int64_t hammer = 110000003;

void tap(Point at, double then_wait)
{
	touchBegan(0, at);
	touchEnded(0, at);
	playQuickly(then_wait);
}
}

TEST_F(ShopTest, ARedrawWaitsForFlightsAndFingersAndComesOnce)
{
	Popup screen;
	screen.open("Parts");
	int redraws = 0;
	followData(screen, [&redraws] { ++redraws; });
	const auto expectAfter = [&redraws](double seconds, int expected)
	{
		playQuickly(seconds);
		EXPECT_EQ(redraws, expected);
	};
	expectAfter(5, 0);

	jumpanimation(middle_of_screen, 1, 1, {hammer});
	GetBasicInfo().addGold(1);
	GetBasicInfo().addMoney(1);
	expectAfter(1, 0);
	expectAfter(5, 1);

	touchBegan(0, {});
	setWallTime(wallTime() + 86400);
	expectAfter(1, 1);
	touchEnded(0, {});
	expectAfter(1, 2);

	screen.close();
	GetBasicInfo().addGold(1);
	expectAfter(1, 2);
}

TEST_F(ShopTest, WhatWasOnSaleOnSundayIsGoneOnMonday)
{
	const struct
	{
		const char* layout;
		void (*open)();
	} cases[] = {
		{"Gui04.6",
			[]
			{
				gui04_6Init();
				gui04_1Init();
			}},
		{"Gui18.05", [] { win18_05_init(large_sale_package); }},
		{"Gui18.03", [] { win17_11_init(large_sale_package); }},
	};
	for (const auto& c : cases)
	{
		SCOPED_TRACE(c.layout);
		setWallTime(static_cast<double>(localTime(2026, 3, 8, 22)));
		g_client.player->mCooldownMgr.AddCoolDownInfo(
			composedCooldown(COOL_EVENT_ITEM_TIME_SALE, getIDWithDataId(large_sale_package)), COOLDOWN_DAY,
			1);
		c.open();
		playQuickly(2);
		EXPECT_TRUE(isOpen(c.layout));
		setWallTime(static_cast<double>(localTime(2026, 3, 9, 8)));
		playQuickly(2);
		EXPECT_FALSE(isOpen(c.layout));
	}
}

TEST_F(ShopTest, OnlyTheBuyingButtonThatComesUnderTheFingerRests)
{
	basicInfo& basic = GetBasicInfo();
	basic.addGold(1000);
	joinVip2();
	playQuickly(1);
	const Point month = middleOnScreen(*pressable("vip.join_for_a_month"));
	gui04_2Init();
	playQuickly(1);
	Button& buy = *pressable("super_pack.buy");
	buy.position += month - middleOnScreen(buy); // right over the membership's price

	tap(month, 0.1);
	const std::int64_t after_pack = basic.unit.Gold;
	EXPECT_LT(after_pack, 1000);
	pressBackKey();
	playQuickly(0.3);
	ASSERT_FALSE(isOpen("Gui04.1"));
	tap(month, 0.5);
	EXPECT_EQ(basic.unit.Gold, after_pack);
	tap(month, 0);
	EXPECT_EQ(basic.unit.Gold, after_pack - vip2_month_price);
}
