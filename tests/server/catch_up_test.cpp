// A hundred players whose link is cut, slow, uneven and gone while they play, and whose game crashes
// now and then. In the end game and server hold the same, and every operation was carried out once.
#include "server/both_sides.h"

#include "core/chance.h"
#include "rules/gifts.h"
#include "rules/result_codes.h"

#include <cstdlib>

struct CatchUpTest : BothSidesTest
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
			me.mBasicInfo.SendGetFirstChargeGift(1);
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

		ASSERT_NO_FATAL_FAILURE(expectBothSidesAgree());
		operations += basic().PacketId;
	}
	EXPECT_GT(operations, 1500);
}

TEST_F(CatchUpTest, APurchaseDoesNotOvertakeWhatPaysForIt)
{
	constexpr std::int64_t sold_for_coins = 8;
	startGame();
	pass(1);
	player().mBasicInfo.WeXinAward();
	const std::int64_t coins = basic().Money;
	player().mPackageMgr.BuyGoods(sold_for_coins, 1);
	pass(2);
	EXPECT_EQ(basic().Money, coins - mallRow(sold_for_coins)->DiscountPrice);
	EXPECT_EQ(basic().Money, kept().basic.Money);
}

// A week of play in which something goes wrong at every step. LOTUS_WEEKS=300 plays so many of them, and
// LOTUS_FIRST_WEEK names the first one's seed.
struct WeekTest : CatchUpTest
{
	static constexpr std::int64_t booster = 110000006; // no early level gives it
	static constexpr std::int64_t fortune = 100'000;
	static constexpr std::int64_t sold_for_coins = 8;

	static int wished(const char* variable, int otherwise)
	{
		const char* given = std::getenv(variable);
		return given ? std::atoi(given) : otherwise;
	}

	int paid = 0;     // boosters, bought and saved
	int doubtful = 0; // of them: a kill came before the save, or the server may have said no

	// True when a booster was paid for.
	bool play()
	{
		PlayerAbstract& me = player();
		const std::int64_t level = std::min<std::int64_t>(me.mBasicInfo.getFirstMaxMapID(), 1020);
		switch (randomUpTo(7))
		{
		case 1:
		case 2:
			return me.mPackageMgr.buyItemInGame(booster, 1);
		case 3:
			if (CheckNetConnected())
				me.mPackageMgr.BuyGoods(sold_for_coins, 1);
			return false;
		case 4:
			me.mPlayerBase.sendSetPlayerName("p" + std::to_string(randomUpTo(1000)));
			return false;
		default:
			if (me.mMapMgr.PVEReadyGo({.level = level, .chosen = {false, randomUpTo(2) == 1}}) ==
				StartRefusal::none)
				me.mMapMgr.UploadPVE(
					{.level = level, .score = randomUpTo(60000), .moves = 9, .time = wallSeconds()});
			return false;
		}
	}

	void step()
	{
		const bool bought = play();
		paid += bought;
		switch (randomUpTo(6))
		{
		case 1:
		{
			constexpr std::array names = {"readyGo", "upload", "buyItemInGame", "buy", "SetPlayerName"};
			const std::string name = names[static_cast<std::size_t>(randomUpTo(names.size())) - 1];
			doubtful += name == "buyItemInGame";
			ownServer()->refuseNext(name, ERROR_INDEX);
			break;
		}
		case 2: // while the operation or its answer is on the way
			pass(randomFraction() * (0.5 + 2 * networkWeather().delay));
			cutConnections();
			break;
		default:
			const double moment = randomFraction();
			pass(moment);
			const std::weak_ptr<PlayerAbstract> before = g_client.player;
			somethingHappens();
			doubtful += bought && moment < 0.6 && before.expired();
		}
		pass(0.6 + randomFraction());
	}

	std::int64_t goldFromLevels()
	{
		std::int64_t gold = 0;
		for (const auto& [level, record] : player().mMapMgr.units)
			for (std::int64_t star = 0; star < record.honorPve; ++star)
				for (const auto& prize : levelTerms(level)->prizes[static_cast<std::size_t>(star)])
					gold += prize.type == "Gold" ? prize.value : 0;
		return gold;
	}
};

TEST_F(WeekTest, BothSidesHoldTheSameAndNothingPaidForIsGone)
{
	constexpr std::int64_t day = 86400;
	const int first = wished("LOTUS_FIRST_WEEK", 1);
	for (int seed = first; seed < first + wished("LOTUS_WEEKS", 6); ++seed)
	{
		SCOPED_TRACE("seed " + std::to_string(seed));
		newPhone();
		setNetworkWeather({});
		seedChance(static_cast<std::uint64_t>(seed));
		startWith([](PlayerData& data) { data.basic.Gold = data.basic.Money = fortune; });
		paid = doubtful = 0;
		for (int days = 0; days < 7; ++days)
		{
			for (int steps = 0; steps < 15; ++steps)
				step();
			setWallTime(wallSeconds() + day);
		}
		setNetworkWeather({});
		pass(90);

		ASSERT_NO_FATAL_FAILURE(expectBothSidesAgree());
		const std::int64_t boosters = player().mPackageMgr.getItemCount(booster);
		ASSERT_EQ(basic().Gold, fortune + goldFromLevels() - boosters * InGameItemConfig(booster)->price);
		ASSERT_LE(boosters, paid);
		ASSERT_GE(boosters, paid - doubtful);
	}
}
