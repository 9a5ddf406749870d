// What gold buys: with exactly its price, with one short, and when the server says no.
#include "server/both_sides.h"

#include "board/attempt.h"
#include "player/goods/basic_slots.h"
#include "rules/calendar.h"
#include "rules/cooldown_ids.h"
#include "rules/events/videos.h"
#include "rules/protocol/result_codes.h"
#include "rules/shop/gifts.h"
#include "rules/shop/purchases.h"
#include "runtime/edition.h"

struct StoreTest : BothSidesTest
{
	StoreTest()
	{
		TARGET_PLATFORM_ID = PLATFORM_ANDROID;
		startOver();
	}
	void startOver(std::int64_t gold = 0)
	{
		newPhone();
		startWith(
			[gold](PlayerData& data)
			{
				data.basic.Gold = gold;
				changeStamina(data.basic, -20, wallSeconds());
			});
	}
};

TEST_F(StoreTest, ThePriceIsEnoughAndOneLessIsNot)
{
	const auto is_member = [] { return GetBasicInfo().getIsVIP2(); };
	const struct
	{
		std::int64_t price;
		std::function<void()> buy;
		std::function<bool()> has;
	} cases[] = {
		{30, [] { GetBasicInfo().sendStoreBuyRequest(STORE_BUY_MONEY, 2); },
			[&] { return basic().Money == 24000; }},
		{120, [] { GetBasicInfo().BuyStamina(wallSeconds()); },
			[] { return GetBasicInfo().hasStamina(30, wallSeconds()); }},
		{305, [] { GetBasicInfo().BuyVIP2(); }, is_member},
		{305, [] { GetBasicInfo().BuyVIP2UseGold(); }, is_member},
		{158, [] { GetBasicInfo().BuyVIP2Limit(); }, [] { return GetBasicInfo().getVip2LeftTime() == 30; }},
		{250, [&] { player().mPackageMgr.buyGiftForGold(GIFT_VIP); },
			[&] { return basic().MaxStamina == 50; }},
	};
	for (const auto& c : cases)
		for (const std::int64_t gold : {c.price - 1, c.price})
		{
			SCOPED_TRACE(joinedText(&c - cases, gold));
			startOver(gold);
			c.buy();
			pass(3);
			EXPECT_EQ(c.has(), gold == c.price);
			EXPECT_EQ(basic().Gold, gold == c.price ? 0 : gold);
			expectBothSidesAgree();
		}
}

TEST_F(StoreTest, CoinsWhoseAnswerWasLostComeOnceAndARefusalIsNoPurchase)
{
	startOver(60);
	const Lifetime store;
	int purchases = 0;
	storeBuyCallback.set(store, [&purchases] { ++purchases; });
	ownServer()->refuseNext("StoreBuy", ERROR_INDEX);
	GetBasicInfo().sendStoreBuyRequest(STORE_BUY_MONEY, 2);
	pass(3);
	EXPECT_EQ(purchases, 0);

	setNetworkConditions({.delay = 1});
	GetBasicInfo().sendStoreBuyRequest(STORE_BUY_MONEY, 2);
	pass(1.7);
	ASSERT_GT(kept().basic.Money, basic().Money);
	cutConnections();
	pass(20);
	EXPECT_EQ(purchases, 1);
	EXPECT_EQ(basic().Money, 24000);
	expectBothSidesAgree();
}

// Another device has filled the bar, or begun a free hour, before this one's purchase could be told.
TEST_F(StoreTest, EnergyWithoutRoomIsNeitherPaidNorSpent)
{
	for (const bool in_free_hour : {false, true})
	{
		PlayerData data;
		data.basic.Gold = 1000;
		data.items[STAMINA_ITEM_FULL] = {.DataId = STAMINA_ITEM_FULL, .Count = 1};
		data.basic.Stamina = in_free_hour ? 0 : NEW_PLAYER_STAMINA;
		data.basic.StaminaUpTime = wallSeconds();
		if (in_free_hour)
			beginFreeHour(data.cooldowns, wallSeconds());
		const auto book = [&data](SystemId system, const char* name, Value::List arguments)
		{
			return carryOut({static_cast<int>(system), cGetMessageCode(name), std::move(arguments)}, data)
				.error;
		};
		EXPECT_NE(book(SYS_BASIC, "BuyStamina", {wallSeconds(), PLATFORM_ANDROID}), 0);
		EXPECT_NE(book(SYS_PACKAGE, "use", {STAMINA_ITEM_FULL, 1, wallSeconds(), 1001, false}), 0);
		EXPECT_EQ(data.basic.Gold, 1000);
		EXPECT_EQ(data.items[STAMINA_ITEM_FULL].Count, 1);
	}
}

TEST_F(StoreTest, TheMallSaysWhyItSellsNothing)
{
	constexpr int power_magic = 19;
	constexpr int timed_pack = 15;
	setWallTime(static_cast<double>(localTime(2026, 3, 1, 12))); // a Sunday
	PlayerData data;
	const auto buy = [&data](int row)
	{
		const Value::List order = {row, 1, false, wallSeconds(), SUNDAY};
		return carryOut({static_cast<int>(SYS_PACKAGE), cGetMessageCode("buy"), order}, data).error;
	};
	EXPECT_EQ(buy(8), NOT_ENOUGH_MONEY);
	EXPECT_EQ(buy(power_magic), NOT_ENOUGH_GOLD);
	data.basic.Gold = 1000;
	EXPECT_EQ(buy(timed_pack), ERROR_SOLD_OUT) << "before its sale";
	const std::int64_t sale = composedCooldown(COOL_EVENT_ITEM_TIME_SALE, timed_pack);
	data.cooldowns[sale] = newCooldown(sale, COOLDOWN_DAY, 2, 0, wallSeconds());
	EXPECT_EQ(buy(timed_pack), 0);
	EXPECT_EQ(buy(timed_pack), ERROR_SOLD_OUT);
	EXPECT_FALSE(levelsCostNothing(data.cooldowns, wallSeconds()));
	EXPECT_EQ(buy(power_magic), 0);
	EXPECT_TRUE(levelsCostNothing(data.cooldowns, wallSeconds()));
}

TEST_F(StoreTest, TheFirstGiftComesOnceAndTheThirdIsOfferedForADay)
{
	GetBasicInfo().SendGetFirstChargeGift(1);
	GetBasicInfo().SendGetFirstChargeGift(1);
	GetBasicInfo().sendAdsGet(VideoFor::extra_moves);
	player().mPackageMgr.buyClientPay_mode(7, 1);
	pass(3);
	EXPECT_EQ(basic().Gold, FirstChargePackage(1)->reward().gold);
	EXPECT_EQ(kept().items[110000007].Count, 2);
	expectBothSidesAgree();

	const std::int64_t asked = wallSeconds();
	for (const auto& [later, taken] : {std::pair(0, false), {86400, false}, {86401, true}, {-1, true}})
	{
		setWallTime(static_cast<double>(asked + later));
		EXPECT_EQ(getIsGetFirstChargeGift(3), taken) << later;
	}
}

TEST_F(StoreTest, TheChargeFillsAndFiresOnBothSides)
{
	const int level_before = std::exchange(PGameData.wayPoint, weekday_level);
	for (const std::int64_t charge : {2, 0, 2})
	{
		player().mPackageMgr.UseItem(ENERGY_ITEM);
		player().mPackageMgr.useItemEnergy();
		pass(2);
		EXPECT_EQ(kept().cooldowns[COOL_ITEM_USE_NUM].Flag1, charge);
		expectBothSidesAgree();
	}
	PGameData.wayPoint = level_before;
}
