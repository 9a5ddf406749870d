// A hundred players whose link is cut, slow, out of order and gone while they play, and whose game crashes
// now and then. In the end game and server hold the same, and every operation was carried out once.
#include "server/server_fixture.h"

#include "core/chance.h"
#include "rules/gifts.h"

#include <map>

struct CatchUpTest : ServerTest
{
	void doSomething()
	{
		PlayerAbstract& me = player();
		const std::int64_t now = wallSeconds();
		const std::int64_t highest = me.mBasicInfo.getFirstMaxMapID();
		const std::int64_t level =
			randomBetween(MIN_MAPID, static_cast<int>(std::min<std::int64_t>(highest, 1020)));
		switch (randomUpTo(8))
		{
		case 1:
		case 2:
			if (me.mMapMgr.PVEReadyGo({.level = level, .offers = false}) == StartRefusal::none)
				me.mMapMgr.UploadPVE({.level = level,
					.score = randomUpTo(6000),
					.moves = 9,
					.moves_left = 1,
					.seconds = 30,
					.time = now});
			return;
		case 3:
			return me.mPackageMgr.UseItem(110000011);
		case 4:
			return me.mPlayerBase.sendSetPlayerName("p" + std::to_string(randomUpTo(1000)));
		case 5:
			me.mPackageMgr.buyItemInGame(110000003, 1);
			return;
		case 6:
			me.mPackageMgr.buygift(GIFT_NEWBIE, 1);
			return;
		case 7:
			me.mBasicInfo.WeXinAward();
			return;
		default:
			return me.mPlayerBase.sendSetFaceImage(randomUpTo(6));
		}
	}

	void somethingHappens()
	{
		NetworkWeather weather = networkWeather();
		switch (randomUpTo(8))
		{
		case 1:
			return cutConnections();
		case 2:
			weather.reachable = !weather.reachable;
			return setNetworkWeather(weather);
		case 3:
			weather.delay = randomFraction() * 2;
			return setNetworkWeather(weather);
		case 4:
			weather.disorder = randomFraction() * 2;
			return setNetworkWeather(weather);
		case 5:
			return ownServer()->forgetSessions();
		case 6:
			startGame(); // a crash
			return pass(17);
		case 7:
			return ownServer()->refuseNext("C_G_HandleClientReconnectGate", 204);
		default:
			return pass(randomFraction() * 5);
		}
	}

	// All that both sides keep, to be read when it differs; energy as what it comes to now.
	static std::string held(BasicRecord basic, const Records<ReachedLevelRecord>& levels,
		const Records<ItemRecord>& items, const ProfileRecord& profile)
	{
		std::string all = joinedText(profile.playerName, profile.faceImage, "coins", basic.Money, "gold",
			basic.Gold, "operations", basic.PacketId, "level", basic.MaxMap, "stars", basic.StarCount,
			"lesson", basic.RookieStep, "energy", RefreshStamina(basic, wallSeconds()).stamina);
		for (const auto& [id, level] : levels)
			all +=
				joinedText("\nlevel", id, level.scorePve, level.honorPve, level.IsGetPve, level.playCountPve);
		for (const auto& [id, item] : items)
			if (item.Count > 0)
				all += joinedText("\nitem", id, item.Count, item.LimitTime);
		return all;
	}
};

TEST_F(CatchUpTest, BothSidesHoldTheSameAfterAnyWeather)
{
	std::int64_t operations = 0;
	for (std::uint64_t seed = 1; seed <= 100; ++seed)
	{
		SCOPED_TRACE("seed " + std::to_string(seed));
		newPhone();
		setNetworkWeather({});
		seedChance(seed);
		startGame();
		pass(1);
		for (int step = 0; step < 30; ++step)
		{
			doSomething();
			if (randomUpTo(3) == 1)
				somethingHappens();
			pass(randomFraction());
		}
		setNetworkWeather({});
		pass(60);

		const PlayerData server = kept();
		PlayerAbstract& me = player();
		ASSERT_TRUE(CheckNetConnected());
		EXPECT_EQ(me.mPacketCache.allPacketCount(), 0);
		ASSERT_EQ(held(basic(), me.mMapMgr.units, me.mPackageMgr.units, me.mPlayerBase.unit),
			held(server.basic, server.levels, server.items, server.profile));
		operations += basic().PacketId;
	}
	EXPECT_GT(operations, 1500);
}

TEST_F(CatchUpTest, APurchaseDoesNotOvertakeWhatPaysForIt)
{
	constexpr std::int64_t sold_for_coins = 8;
	startGame();
	pass(1);
	player().mPackageMgr.buygift(GIFT_NEWBIE);
	const std::int64_t coins = basic().Money;
	player().mPackageMgr.BuyGoods(sold_for_coins, 1);
	pass(2);
	EXPECT_EQ(basic().Money, coins - mallRow(sold_for_coins)->DiscountPrice);
	EXPECT_EQ(basic().Money, kept().basic.Money);
}
