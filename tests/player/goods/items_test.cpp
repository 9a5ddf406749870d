// Items: copies that stay and copies that don't, and what is bought for gold.
#include "player/player_fixture.h"

#include "board/attempt.h"
#include "rules/cooldown_ids.h"
#include "rules/shop/gifts.h"
#include "runtime/edition.h"

namespace
{
constexpr std::int64_t hammer = 110000003;
constexpr std::int64_t one_hour = 3600;
constexpr double a_sunday = 1'770'523'200; // 2026-02-08, 11:00 in Bangkok and 04:00 in London
}

struct ItemsTest : PlayerTest
{
	ItemsTest()
	{
		start();
		PGameData.wayPoint = 1012;
	}
	packageMgr& bag() { return player().mPackageMgr; }

	// The operation that was queued last, with its arguments.
	std::string lastOperation()
	{
		const auto& queue = player().mPacketCache.unit;
		if (queue.cache.empty())
			return "";
		const Value::List& operation = queue.cache.rbegin()->second;
		for (std::size_t i = 0; i < operation.size(); ++i)
			if (const auto name = bag().operationOf(operation[i].whole()); !name.empty())
				return std::string(name);
		return "";
	}
	std::size_t queued() { return player().mPacketCache.unit.cache.size(); }
};

TEST_F(ItemsTest, CopiesForTheLevelGoFirstAndTellNobody)
{
	bag().addItem(hammer, 2);
	bag().addItem(hammer + one_level_copy, 1);
	EXPECT_EQ(bag().getItemCount(hammer), 3);

	bag().UseItem(hammer, 5); // one copy, whatever is asked
	EXPECT_EQ(bag().getUnit(hammer)->Count, 2);
	EXPECT_EQ(queued(), 0u);
	bag().UseItem(hammer, 5);
	EXPECT_EQ(bag().getUnit(hammer)->Count, 1);
	EXPECT_EQ(lastOperation(), "use");

	bag().addItem(hammer + one_level_copy, 3);
	bag().clearTempItem();
	EXPECT_EQ(bag().getItemCount(hammer), 1);

	bag().addItem(hammer + one_level_copy, 1);
	bag().UpdateToFile();
	ASSERT_TRUE(saveChangedUnits());
	ASSERT_TRUE(start()); // after a crash in the level
	beginGame();
	EXPECT_EQ(bag().getItemCount(hammer), 1);
}

TEST_F(ItemsTest, OneCopyLapsesAfterADay)
{
	const std::int64_t now = wallSeconds();
	bag().addItem(hammer, 2);
	bag().addItem(hammer + one_day_copy, 1);
	EXPECT_EQ(bag().getItemCount(hammer), 3);
	EXPECT_EQ(bag().getLimitItemCount(hammer), 1);
	setWallTime(static_cast<double>(now + 25 * one_hour));
	EXPECT_EQ(bag().getItemCount(hammer), 2);
	EXPECT_EQ(lastOperation(), "deleteLimitItem");
	EXPECT_EQ(bag().getItemCount(hammer), 2);
	EXPECT_EQ(queued(), 1u);

	bag().addItem(hammer + one_day_copy, 1);
	bag().addItem(hammer, 1); // all of them stay now
	setWallTime(static_cast<double>(now + 75 * one_hour));
	EXPECT_EQ(bag().getItemCount(hammer), 4);
}

TEST_F(ItemsTest, AnEnergyItemThatHasLapsedGivesNone)
{
	basic().Stamina = 10;
	basic().StaminaUpTime = wallSeconds();
	bag().addItem(STAMINA_ITEM_5, 1);
	bag().UseItem(STAMINA_ITEM_5);
	EXPECT_EQ(basic().Stamina, 15);
	bag().addItem(STAMINA_ITEM_5 + one_day_copy, 1);
	bag().UseItem(STAMINA_ITEM_5);
	EXPECT_EQ(basic().Stamina, 20);
	bag().addItem(STAMINA_ITEM_5 + one_day_copy, 1);
	setWallTime(static_cast<double>(wallSeconds() + 25 * one_hour));
	bag().UseItem(STAMINA_ITEM_5);
	EXPECT_EQ(basic().Stamina, 20);
	EXPECT_EQ(bag().getUnit(STAMINA_ITEM_5)->Count, 0);
}

TEST_F(ItemsTest, ShortOfGoldNothingIsBought)
{
	const InGamePrice price = *InGameItemConfig(hammer);
	basic().Gold = price.price - 1;
	EXPECT_FALSE(bag().buyItemInGame(hammer));
	EXPECT_FALSE(bag().buyItemInGame_NEW(hammer, true));
	EXPECT_FALSE(bag().buygift(GIFT_SUPER));
	EXPECT_EQ(basic().Gold, price.price - 1);
	EXPECT_EQ(bag().getItemCount(hammer), 0);
	EXPECT_EQ(queued(), 0u);
	EXPECT_FALSE(bag().isGiftBought(GIFT_SUPER));

	basic().Gold = price.price + price.count * price.DiscountPrice;
	EXPECT_TRUE(bag().buyItemInGame(hammer));
	EXPECT_TRUE(bag().buyItemInGame_NEW(hammer, true));
	EXPECT_EQ(basic().Gold, 0);
	EXPECT_EQ(bag().getItemCount(hammer), 1 + price.count);

	basic().Gold = price.price;
	EXPECT_TRUE(bag().buyItemInGame(hammer, 1, true));
	EXPECT_EQ(basic().Gold, price.price - price.reduced);
	EXPECT_LT(price.reduced, price.price);
}

TEST_F(ItemsTest, AGiftPackIsBoughtOnce)
{
	basic().Gold = 250;
	EXPECT_TRUE(bag().buygift(GIFT_SUPER));
	EXPECT_EQ(basic().Gold, 142);
	EXPECT_EQ(basic().Money, 28888);
	EXPECT_EQ(lastOperation(), "gift");
	EXPECT_FALSE(bag().buygift(GIFT_SUPER));
	EXPECT_EQ(basic().Gold, 142);

	basic().Gold = giftPrice(*GiftPackage(GIFT_VIP), bookedPlatform());
	EXPECT_TRUE(bag().buygift(GIFT_VIP));
	EXPECT_EQ(basic().Gold, 0);
	EXPECT_EQ(player().mBasicInfo.getStamina(wallSeconds()), 50);
	EXPECT_EQ(player().mBasicInfo.getMaxStamina(), 50);
	EXPECT_EQ(giftPrice(*GiftPackage(GIFT_VIP), PLATFORM_ANDROID), 0); // paid for with money before

	BasicRecord saver{.Stamina = 56};
	giveGift(saver, bag().units, *GiftPackage(GIFT_VIP), wallSeconds());
	EXPECT_EQ(saver.Stamina, 56);
}

TEST_F(ItemsTest, OnSundaysPowerMagicBringsFreeHours)
{
	setWallTime(a_sunday);
	basic().Gold = 10000;
	const auto free_time = [this]
	{ return player().mBasicInfo.IsInInfiniteStamina(wallSeconds()).seconds_left; };
	bag().buyItemInGame(ENERGY_ITEM);
	EXPECT_EQ(free_time(), one_hour);
	bag().buyItemInGame_NEW(ENERGY_ITEM, true);
	EXPECT_EQ(free_time(), 4 * one_hour);
	bag().buyItemInGame_NEW(ENERGY_ITEM, true);
	EXPECT_EQ(free_time(), 6 * one_hour);
}
