// What videos bring, on both sides, and what the server makes of claims that no game would send.
#include "server/both_sides.h"

#include "rules/calendar.h"
#include "rules/cooldown_ids.h"
#include "rules/events/videos.h"

struct VideoTest : BothSidesTest
{
	VideoTest()
	{
		startWith([](PlayerData& data) { changeStamina(data.basic, -7, wallSeconds()); });
	}

	static void waitForSecond(bool even)
	{
		if ((wallSeconds() % 2 == 0) != even)
			setWallTime(static_cast<double>(wallSeconds() + 1));
	}

	void expectAgreementSoon()
	{
		pass(3);
		expectBothSidesAgree();
	}
};

TEST_F(VideoTest, ThreeDailyVideosAndTenShortOnesPayEachDay)
{
	for (int day = 1; day <= 2; ++day)
	{
		const BasicRecord before = basic();
		for (int seen = 1; seen <= 11; ++seen)
			GetBasicInfo().sendAdsGet(VideoFor::task);
		EXPECT_EQ(basic().Gold, before.Gold + 10);
		for (const auto& [even, gold, money] :
			{std::tuple(true, 1, 0), {false, 0, 4000}, {true, 3, 0}, {true, 0, 0}})
		{
			waitForSecond(even);
			const VideoPay pay = GetBasicInfo().sendAdsGet(VideoFor::daily);
			EXPECT_EQ(pay.gold, gold);
			EXPECT_EQ(pay.money, money);
		}
		EXPECT_FALSE(GetBasicInfo().sendAdsRewardGet());
		expectAgreementSoon();
		EXPECT_EQ(basic().Gold, before.Gold + 14);
		EXPECT_EQ(basic().Money, before.Money + 4000);
		setWallTime(static_cast<double>(midnightOf(wallSeconds(), 1) + 1));
		pass(10);
	}
}

TEST_F(VideoTest, AVideoFillsEnergyUpAndAShareGoesBeyondOnceADay)
{
	for (const std::int64_t energy : {28, 30})
	{
		GetBasicInfo().sendAdsGet(VideoFor::energy);
		EXPECT_EQ(GetBasicInfo().getStamina(wallSeconds()), energy);
	}
	GetBasicInfo().getSSAward();
	GetBasicInfo().getSSAward();
	expectAgreementSoon();
	EXPECT_EQ(GetBasicInfo().getStamina(wallSeconds()), 35);
}

TEST_F(VideoTest, TheBonusIsPaidOnce)
{
	startWith(
		[](PlayerData& data)
		{
			CooldownRecord& day = data.cooldowns[COOL_EVENT_ADS_REWARD_DAILY];
			day = newCooldown(COOL_EVENT_ADS_REWARD_DAILY, COOLDOWN_DAY, 1, 0, wallSeconds());
			day.Flag1 = day.Flag2 = 10;
		});
	player().mCooldownMgr.units = kept().cooldowns;
	EXPECT_TRUE(GetBasicInfo().sendAdsRewardGet());
	EXPECT_FALSE(GetBasicInfo().sendAdsRewardGet());
	expectAgreementSoon();
	EXPECT_EQ(basic().Gold, 10);
	EXPECT_EQ(GetBasicInfo().getStamina(wallSeconds()), 28);
}

TEST_F(VideoTest, ExtraMovesAreFreeOnlyOnceForEachVideo)
{
	for (const auto& [watched, owned] : {std::pair(false, 0), {true, 1}, {false, 1}, {true, 2}})
	{
		if (watched)
			GetBasicInfo().sendAdsGet(VideoFor::extra_moves);
		player().mPackageMgr.buyClientPay_mode(7, 1);
		expectAgreementSoon();
		EXPECT_EQ(player().mPackageMgr.getItemCount(110000007), owned);
	}
}

TEST_F(VideoTest, TheServerPaysOnlyWhatAShipOrAnOfferCanBring)
{
	const struct
	{
		const char* operation;
		std::int64_t claim, total;
	} claims[] = {{"sendAdsInGameReward", 15, 0}, {"sendAdsInGameReward", 0, 0},
		{"sendAdsInGameReward", 20, 20}, {"sendAdsInGameReward", 20, 40}, {"sendAdsInGameReward", 10, 40},
		{"offerWallAdsreward", -5, 40}, {"offerWallAdsreward", 999999, 40}, {"offerWallAdsreward", 7, 47},
		{"offerWallAdsreward", 993, 1040}, {"offerWallAdsreward", 1, 1040}, {"AdsGet", 9, 1040}};
	for (const auto& [operation, claim, total] : claims)
	{
		GetBasicInfo().sendServerCache(operation, claim, wallSeconds());
		expectAgreementSoon();
		EXPECT_EQ(kept().basic.Gold, total) << operation << ' ' << claim;
	}
	EXPECT_FALSE(mayShipCome(kept().cooldowns, wallSeconds()));
	EXPECT_TRUE(mayShipCome(kept().cooldowns, midnightOf(wallSeconds(), 1) + 1));
}

TEST_F(VideoTest, NobodyVisitsMoreCinemasInADayThanTheRiverHas)
{
	for (int visit = 0; visit < 41; ++visit)
		GetBasicInfo().sendAdsGet(VideoFor::map);
	pass(20); // the queue goes out in parts
	expectAgreementSoon();
	EXPECT_EQ(basic().Gold, 40 * map_video_gold);
	setWallTime(static_cast<double>(midnightOf(wallSeconds(), 1)));
	GetBasicInfo().sendAdsGet(VideoFor::map);
	expectAgreementSoon();
	EXPECT_EQ(basic().Gold, 41 * map_video_gold);
}

TEST(ShipPrizes, WhoIsStuckGetsMoreMovesMoreOften)
{
	for (const auto& [failures, moves, gold] : {std::tuple(2, 500, 40000), {3, 3000, 40000}})
	{
		int moves_drawn = 0;
		std::int64_t gold_drawn = 0;
		for (int lot = 1; lot <= ship_lots; ++lot)
		{
			const ShipPrize prize = shipPrize(lot, failures);
			ASSERT_NE(prize.item == 0, prize.gold == 0) << lot;
			moves_drawn += prize.item == 110000007;
			gold_drawn += prize.gold;
		}
		EXPECT_EQ(moves_drawn, moves);
		EXPECT_EQ(gold_drawn, gold);
	}
}
