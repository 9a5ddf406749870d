// The three ways to name a product, and the tables of what is given away.
#include "rules/balance.h"
#include "rules/shop/items.h"
#include "rules/shop/products.h"

#include <gtest/gtest.h>

TEST(Products, TrueMoneysPromotionIsWholeGoldAndNotOnTopOfTheBonus)
{
	const GoldPack& pack = *packForAmount(PAY_TYPE_TRUEMONEY, 90);
	EXPECT_EQ(walletGold(pack, false, 7), 212);
	EXPECT_EQ(walletGold(pack, true, 7), 360);
	EXPECT_EQ(walletGold(*packForAmount(PAY_TYPE_MOL, 1000), false, 7), 2500);
	EXPECT_FALSE(PayTypeProduct(PAY_TYPE_MOL, 6)) << "the game cannot start the largest";
}

TEST(Products, ProvidersKnowThemByOtherNames)
{
	EXPECT_EQ(PayTypeProduct(PAY_TYPE_GOOGLE_PLAY, 103)->name(), "DProduct8");
	EXPECT_EQ(catalogueRowWithPaycode("010", true)->index, 14);
	EXPECT_EQ(catalogueRowWithPaycode("010", false)->index, 27);
	EXPECT_EQ(catalogueRowWithId("4909")->index, 1);
	EXPECT_EQ(getBuyIndexWithMallID(7), 14);
	EXPECT_EQ(getBuyIndexWithMallID(11), std::nullopt);
	EXPECT_EQ(getBuyTypeWithIndex(0), 6);
}

TEST(Balance, AllThatIsGivenAwayExists)
{
	std::vector<ItemCount> given;
	const auto add = [&given](const std::vector<ItemCount>& items)
	{ given.insert(given.end(), items.begin(), items.end()); };
	for (int day = 1; day <= 30; ++day)
	{
		EXPECT_GT(DailyMoney(day), 0) << day;
		add(DailyItem(day));
	}
	ASSERT_EQ(StarReward().size(), 18u);
	for (const StarRung& rung : StarReward())
		add(rung.reward.items);
	for (const int tier : {1, 2, 3})
		add(FirstChargePackage(tier)->items);
	for (const ItemCount& item : given)
		EXPECT_TRUE(itemInfo(item.id)) << item.id;
	EXPECT_EQ(GetGiftCountWith(0), 20);
	EXPECT_EQ(GetGiftCountWith(-1), 0);
}
