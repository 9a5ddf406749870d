// Whatever a table names has to exist.
#include "board/level.h"
#include "core/assets.h"
#include "rules/cards/repository.h"
#include "rules/define.h"
#include "rules/shop/gifts.h"
#include "rules/shop/items.h"
#include "rules/shop/mall.h"
#include "rules/tables.h"
#include "runtime/text/texts.h"

#include <gtest/gtest.h>

#include <map>
#include <set>

namespace
{
void expectFrame(std::string frame, std::int64_t whose)
{
	if (frame.ends_with(".png"))
		frame.resize(frame.size() - 4);
	EXPECT_TRUE(std::filesystem::exists(assetFile("art/" + frame + ".svg"))) << frame << " of " << whose;
}

void expectItems(const std::vector<ItemCount>& items, std::int64_t whose)
{
	EXPECT_FALSE(items.empty()) << whose;
	for (const ItemCount& item : items)
		EXPECT_TRUE(itemInfo(item.id) && item.count > 0) << item.id << " in " << whose;
}
}

TEST(TablesTest, WhateverATableNamesExists)
{
	std::set<std::int64_t> places;
	std::int64_t id = 0;
	for (const MallRow& row : MallConfig())
	{
		EXPECT_EQ(row.ID, ++id); // payments name rows by their place
		const ItemInfo* item = itemInfo(row.ItemId);
		ASSERT_TRUE(item) << row.ItemId;
		EXPECT_FALSE(item->Name.empty() || item->Note.empty()) << row.ItemId;
		expectFrame(item->Icon, row.ItemId);
		if (!row.LimitPic.empty())
			expectFrame(row.LimitPic, row.ItemId);
		EXPECT_TRUE(row.Pos == -1 || places.insert(row.Pos).second) << row.ID;
		EXPECT_GT(row.DiscountPrice, 0) << row.ID;
		if (isPackageWithDataId(row.ItemId) || isLimitTimeDiscountWithDataId(row.ItemId))
			expectItems(PackageConfig(row.ItemId), row.ItemId);
		else if (row.IsUseInGame && row.Pos != -1)
		{
			EXPECT_GT(item->UseNumber, 0) << row.ItemId;
			const std::string limit = " " + std::to_string(item->UseNumber) + " ครั้ง"; // so many times
			EXPECT_TRUE(item->Note.ends_with(limit)) << item->Note;
			EXPECT_TRUE(InGameItemConfig(row.ItemId)) << row.ItemId;
			expectItems(GameSuperPackage(row.ItemId), row.ItemId);
		}
	}
	for (const std::int64_t gift : {GIFT_POWER, GIFT_VIP, GIFT_SUPER, GIFT_NEWBIE})
		expectItems(GiftPackage(gift)->reward.items, gift);
	loadTexts();
	EXPECT_EQ(RescueConf().size(), 7u);
	for (const RescueMission& day : RescueConf())
	{
		expectItems(day.reward.items, day.id);
		EXPECT_TRUE(textExists(day.des)) << day.id;
	}
	int last_roll = 0;
	for (const FestivalPrize& prize : SpringFestivalReward())
	{
		EXPECT_GT(prize.last_roll, last_roll);
		last_roll = prize.last_roll;
		expectFrame(prize.name, last_roll);
		EXPECT_NE(prize.reward.items.empty(), prize.reward.gold == 0);
	}
	EXPECT_EQ(last_roll, 10000);
	for (std::int64_t block = 1040; block <= 1280; block += 40)
		expectFrame(itemInfo(MapRewardWithKey(block)->itemId)->Icon, block);
	EXPECT_EQ(MapLockConf(1080)->lockTime, 21600);
	EXPECT_FALSE(MapLockConf(1060));
}

// Whatever sells a booster tells this level to players who have not reached it yet.
TEST(TablesTest, BoostersOpenWithTheFirstLevelThatOffersThem)
{
	std::map<std::int64_t, std::int64_t> first;
	for (int id = MAX_MAPID; id >= MIN_MAPID; --id)
	{
		const MapRecord& level = *MapCondition(id);
		for (const int item : level.items)
			first[item] = id;
		if (!level.gateStep)
			first[more_time_item] = id;
	}
	for (const MallRow& row : MallConfig())
		EXPECT_EQ(itemInfo(row.ItemId)->FirstLevel, first[row.ItemId]) << row.ItemId;
}

TEST(TablesTest, ALimitedPriceHoldsForSoManyPurchases)
{
	MallRow row{.DiscountPrice = 100, .LimitTime = 3, .LimitPrice = 60};
	EXPECT_EQ(purchasesLeft(row, 1), 2);
	EXPECT_EQ(purchasesLeft(row, 3), 0);
	EXPECT_EQ(mallPrice(row, 2, 2), 160); // one at each price
	row.IsLimitBuyCount = true;
	EXPECT_EQ(purchasesLeft(row, 3), sold_out);
	EXPECT_EQ(mallPrice(row, 2, 1), 120);
	EXPECT_EQ(mallPrice(row, 2, 2), std::nullopt);
	row.LimitPrice = -1;
	EXPECT_EQ(purchasesLeft(row, 9), no_limit);
	EXPECT_EQ(mallPrice(row, 2, 9), 200);
	EXPECT_EQ(mallPrice(row, 0, 0), std::nullopt);

	const MallRow* package = mallRow(getIDWithDataId(130000001));
	EXPECT_EQ(mallGoods(*package, 2).front().count, 30);
	EXPECT_EQ(mallGoods(*mallRow(3), 2).front().count, 6);
	EXPECT_EQ(mallGoods(*mallRow(3), 2, true).front().count, 2);
}

TEST(TablesTest, RowsAreFiledByTheirKeys)
{
	const auto row = [](const char* key, int value, int rate)
	{ return Value(Value::Record{{key, value}, {"ItemRate", rate}}); };
	for (const int rate : {10, 20, 30})
		EXPECT_TRUE(RepositoryInsertData("ItemPkg", row("ID", 5, rate)));
	EXPECT_EQ(GetData("ItemPkg", 5)["totalRate"].whole(), 60);
	EXPECT_EQ(GetData("ItemPkg", 5)["items"][1], row("ID", 5, 20));
	EXPECT_TRUE(RepositoryInsertData("Exp", row("Level", 30, 1)));
	EXPECT_EQ(GetData("Exp", 30), row("Level", 30, 1));
	EXPECT_FALSE(RepositoryInsertData("Skill", row("Level", 3, 1)));
	EXPECT_TRUE(GetData("Skill", 3).isNone());
	loadRepository();
	EXPECT_TRUE(GetData("Exp", 30).isNone());
}
