// Which offer comes when, and what follows it.
#include "rules/cooldown_ids.h"
#include "rules/shop/gifts.h"
#include "runtime/screens/shop.h"
#include "runtime/ui/back_key.h"
#include "shop_fixture.h"
#include "world_map/offers.h"

#include <set>

namespace
{
const std::int64_t first_gift = composedCooldown(COOL_EVENT_IS_GET_FIRST_CHARGE, 1);
const std::int64_t power = composedCooldown(COOL_EVENT_ITEM_NUM_USE, GIFT_POWER);
const std::int64_t vip = composedCooldown(COOL_EVENT_ITEM_NUM_USE, GIFT_VIP);
const std::int64_t super = composedCooldown(COOL_EVENT_ITEM_NUM_USE, GIFT_SUPER);
const std::int64_t member = COOL_EVENT_BUY_VIP2;

void haveOnly(const std::vector<std::int64_t>& records)
{
	coolDownMgr& cooldowns = g_client.player->mCooldownMgr;
	cooldowns.units.clear();
	for (const std::int64_t record : records)
		cooldowns.AddCoolDownInfo(record, COOLDOWN_INFI);
}
}

TEST_F(ShopTest, TheGiftButtonChoosesByLevelAndPurchases)
{
	const struct
	{
		int level;
		std::vector<std::int64_t> records;
		std::set<std::string> offers; // "" for no popup: a toast says that there is none
	} cases[] = {
		{1200, {}, {"Gui08.1"}},
		{1005, {first_gift}, {""}},
		{1006, {first_gift}, {"Gui04"}},
		{1120, {first_gift, vip}, {"Gui04.1"}},
		{1050, {first_gift, vip, super}, {""}},
		{1050, {first_gift, vip, super, power}, {"Gui09"}},
		{1050, {first_gift, vip, super, power, member}, {""}},
		{1121, {first_gift}, {"Gui09", "Gui04.1"}},
		{1121, {first_gift, super}, {"Gui09"}},
		{1121, {first_gift, member}, {"Gui04.1"}},
		{1121, {first_gift, member, super}, {""}},
	};
	for (const auto& [level, records, offers] : cases)
	{
		GetBasicInfo().unit.MaxMap = level;
		haveOnly(records);
		std::set<std::string> seen;
		for (int tap = 0; tap < 30; ++tap)
		{
			chooseOffer();
			seen.insert(popups().empty() ? "" : popups().back());
			KeyCodeBack.press();
			playQuickly(0.3);
		}
		EXPECT_EQ(seen, offers) << level << " with " << records.size() << " records";
	}
}

TEST_F(ShopTest, ABoughtPackClosesItselfAndNoOther)
{
	GetBasicInfo().unit.Gold = GiftPackage(GIFT_SUPER)->price;
	gui04_2Init();
	playQuickly(0.5);
	press("super_pack.buy");
	gui04_1Init();
	playQuickly(6);
	EXPECT_EQ(popups(), Layouts{"Gui04"});
	EXPECT_EQ(GetBasicInfo().unit.Gold, 0);
}

TEST_F(ShopTest, TheOfferBelowStillCelebratesWhenTheOneAboveHasGone)
{
	GetBasicInfo().unit.Gold = GiftPackage(GIFT_SUPER)->price;
	gui04_2Init();
	gui04_1Init();
	playQuickly(0.5);
	press("offers.close");
	press("super_pack.buy", 6);
	EXPECT_EQ(popups(), Layouts{});
}

TEST_F(ShopTest, TheSundayOfferEndsAtMidnight)
{
	setWallTime(localTime(2026, 3, 8, 23, 59, 57));
	gui04_6Init();
	playQuickly(1.5);
	EXPECT_EQ(popups(), Layouts{"Gui04.6"});
	playQuickly(3);
	EXPECT_EQ(popups(), Layouts{});
}

TEST_F(ShopTest, APlayButtonComesBack)
{
	showItemBuyInGame(110000003);
	playQuickly(1);
	for (int round = 0; round < 2; ++round)
	{
		press("booster_demo.play");
		EXPECT_TRUE(allPressable("booster_demo.play").empty());
		playQuickly(6);
	}
	press("booster_demo.play");
	press("booster_offer.close", 6); // in the middle of the show

	gui21_Init();
	playQuickly(1);
	for (const int other_row : {2, 1})
	{
		press("booster_demo.play");
		ASSERT_EQ(allPressable("booster_demo.play").size(), 1u);
		EXPECT_EQ(allPressable("booster_demo.play").front()->tag, other_row);
	}
}
