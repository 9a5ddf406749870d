// A hundred players whose link is cut, slow, uneven and gone while they play, and whose game crashes
// now and then. In the end game and server hold the same, and every operation was carried out once.
#include "server/both_sides.h"

#include "core/chance.h"
#include "player/link/requests.h"
#include "player/link/server_data.h"
#include "rules/calendar.h"
#include "rules/events/event_draws.h"
#include "rules/events/sign_in.h"
#include "rules/protocol/result_codes.h"
#include "rules/shop/gifts.h"

#include <bit>
#include <cstdlib>
#include <numeric>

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
		if (randomUpTo(8) > 1)
			return weatherChanges();
		startGame(); // a crash
		pass(17);
	}

	void weatherChanges()
	{
		NetworkConditions conditions = networkConditions();
		switch (randomUpTo(7))
		{
		case 1:
			return cutConnections();
		case 2:
			conditions.reachable = !conditions.reachable;
			return setNetworkConditions(conditions);
		case 3:
			conditions.delay = randomFraction() * 2;
			return setNetworkConditions(conditions);
		case 4:
			conditions.disorder = randomFraction() * 2;
			return setNetworkConditions(conditions);
		case 5:
			return ownServer()->forgetSessions();
		case 6:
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
		setNetworkConditions({});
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
		setNetworkConditions({});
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
	static constexpr std::int64_t booster = 110000006; // bought in levels; no early level gives it
	static constexpr std::int64_t shop_row = 10;  // one piece for gold, which no early level gives either
	static constexpr std::int64_t lucky_gold = 1; // a row of the wheel
	static constexpr std::int64_t fortune = 100'000;
	static constexpr double slowest_answer = 6.1; // s, in the worst conditions

	static int wished(const char* variable, int otherwise)
	{
		const char* given = std::getenv(variable);
		return given ? std::atoi(given) : otherwise;
	}

	static std::vector<int> seedsOr(std::vector<int> usual)
	{
		if (!std::getenv("LOTUS_WEEKS") && !std::getenv("LOTUS_FIRST_WEEK"))
			return usual;
		std::vector<int> all(static_cast<std::size_t>(wished("LOTUS_WEEKS", 1)));
		std::iota(all.begin(), all.end(), wished("LOTUS_FIRST_WEEK", 1));
		return all;
	}

	// What the player did and was told.
	struct Diary
	{
		int boosters = 0; // bought and saved
		int doubtful = 0; // of them: a kill came before the save, or the server may have said no
		int bought = 0;   // in the shop, as an answer or the server's data has told
		int untold = 0;   // a kill came before the player heard of it
		int draws = 0;
		std::int64_t joined = 0; // gold for a guest's stars, which were paid to the guest
		bool has_drawn_today = false;
		bool waits_for_shop = false;
		bool has_asked = false; // in this step: the overlay keeps the player from doing the next thing
		std::map<std::int64_t, BasicRecord> rounds; // of the calendar as they were last seen, by first day
	} diary;
	bool server_may_be_lost = true;
	int settled[2] = {}; // purchases whose answer was lost, over all weeks: not bought, bought
	Lifetime screen;

	void listen()
	{
		buyPropCallback.set(screen,
			[this](bool bought, std::int64_t)
			{
				diary.bought += bought;
				diary.waits_for_shop = false;
			});
		lostPurchaseCallback.set(screen,
			[this](bool bought)
			{
				++settled[bought];
				diary.bought += std::exchange(diary.waits_for_shop, false) && bought;
			});
	}

	void tapTwice(const std::function<void()>& tap)
	{
		tap();
		if (randomUpTo(2) == 1)
			tap();
	}

	// True when a booster was paid for.
	bool play()
	{
		PlayerAbstract& me = player();
		const std::int64_t level = std::min<std::int64_t>(me.mBasicInfo.getFirstMaxMapID(), 1020);
		listen();
		switch (randomUpTo(11))
		{
		case 1:
		case 2: // within a level, so the game has opened
			return inGame() && me.mPackageMgr.buyItemInGame(booster, 1);
		case 3:
		case 4:
		case 5:
			diary.waits_for_shop |= mayStartPurchase() && CheckNetConnected() && !resetIsWished();
			diary.has_asked = true;
			tapTwice([&me] { me.mPackageMgr.BuyGoods(shop_row, 1); });
			return false;
		case 6:
			if (!CheckNetConnected()) // the phone's own sign-in withholds some rewards
				return false;
			diary.has_asked = true;
			if (randomUpTo(2) == 1 || roundAt(basic(), wallSeconds() + 2 * 86400).isOver())
				tapTwice([&me] { me.mBasicInfo.sendDailyRequest(); });
			else
				tapTwice([&me] { me.mBasicInfo.sendDailyFixRequest(); });
			return false;
		case 7:
			if (CheckNetConnected() && !std::exchange(diary.has_drawn_today, true))
			{
				me.mPackageMgr.getActivityGift(luckyPrize(lucky_gold)->reward, lucky_gold);
				++diary.draws;
			}
			return false;
		case 8:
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

	// The shop's screen goes with the game: the answer to a purchase may come when nobody listens any more.
	void leaveShop()
	{
		diary.untold += std::exchange(diary.waits_for_shop, false);
		screen.renew();
	}

	void kill(bool booster_is_unsaved)
	{
		diary.doubtful += booster_is_unsaved;
		leaveShop();
		startGame();
		pass(17);
	}

	// A friend's server comes late, in the middle of a level. Till it is over, the player from home plays.
	void visitFriend()
	{
		const NetworkConditions before = networkConditions();
		const std::int64_t level = std::min<std::int64_t>(basic().MaxMap, 1020);
		const std::int64_t record = player().mMapMgr.getUnit(level)->scorePve + 1;
		setNetworkConditions({.reachable = false});
		visited = "mali";
		kill(false);
		{
			const OpenLevel level_screen;
			setNetworkConditions(before);
			reachable(true);
			pass(20 * randomFraction());
			diary.boosters += player().mPackageMgr.buyItemInGame(booster, 1);
			player().mMapMgr.UploadPVE({.level = level, .score = record, .moves = 9, .time = wallSeconds()});
			pass(randomFraction());
		}
		pass(20 * randomFraction());
		visited = "";
		kill(false);
		if (level <= basic().MaxMap) // else the "upload" that had opened it was refused
			EXPECT_GE(player().mMapMgr.getUnit(level)->scorePve, record);
		setNetworkConditions(before);
	}

	// The link stays up, and nothing comes over it.
	void fallSilent()
	{
		const NetworkConditions before = networkConditions();
		setNetworkConditions({.reachable = before.reachable, .delay = 100});
		diary.boosters += play();
		pass(22);
		setNetworkConditions(before);
		cutConnections();
	}

	void step(bool sleeps_over_midnight)
	{
		const bool bought = play();
		diary.boosters += bought;
		if (sleeps_over_midnight) // what was just asked for arrives tomorrow
		{
			setWallTime(static_cast<double>(midnightOf(wallSeconds(), 1) + randomUpTo(12 * 3600)));
			diary.has_drawn_today = false;
		}
		const double moment = randomFraction();
		switch (randomUpTo(12))
		{
		case 1:
		{
			constexpr std::array names = {"readyGo", "upload", "buyItemInGame", "buy", "SetPlayerName"};
			const std::string name = names[static_cast<std::size_t>(randomUpTo(names.size())) - 1];
			diary.doubtful += name == "buyItemInGame";
			ownServer()->refuseNext(name, ERROR_INDEX);
			break;
		}
		case 2:
		case 3:
		case 4: // while the operation or its answer is on the way
			pass(moment * (0.05 + 2 * networkConditions().delay));
			cutConnections();
			break;
		case 5:
			pass(moment);
			kill(bought && moment < 0.6);
			break;
		case 6:
			pass(moment);
			fallSilent();
			break;
		case 7:
			pass(moment);
			randomUpTo(3) == 1 && server_may_be_lost ? loseOwnServersFile() : weatherChanges();
			break;
		default:
			pass(moment);
			weatherChanges();
		}
		pass(std::exchange(diary.has_asked, false) ? slowest_answer : 0.6 + 3 * randomFraction());
		diary.rounds[basic().DailyWeek] = basic();
	}

	std::int64_t goldFromLevels()
	{
		std::int64_t gold = 0;
		for (const auto& [level, record] : player().mMapMgr.units)
			for (std::int64_t star = 0; star < record.honorPve; ++star)
				for (const auto& prize : levelTerms(level)->awards[static_cast<std::size_t>(star)])
					gold += prize.type == "Gold" ? prize.value : 0;
		return gold;
	}

	// What the signed days have brought, less the gold for those that were made up.
	Reward fromCalendar()
	{
		diary.rounds[basic().DailyWeek] = basic();
		Reward sum;
		for (auto [first_day, round] : diary.rounds)
		{
			for (int day = 1; day <= std::popcount(static_cast<std::uint32_t>(round.DailyMask)); ++day)
			{
				const Reward reward = rewardOfDay(day);
				sum.gold += reward.gold;
				sum.items.insert(sum.items.end(), reward.items.begin(), reward.items.end());
			}
			while (round.ReMask-- > 0)
				sum.gold -= makeUpPrice(round);
		}
		return sum;
	}

	std::int64_t piecesBought(std::int64_t item)
	{
		std::int64_t pieces = player().mPackageMgr.getItemCount(item);
		for (const ItemCount& gift : fromCalendar().items)
			pieces -= gift.id == item ? gift.count : 0;
		return pieces;
	}

	void beginWeek(int seed)
	{
		seedChance(static_cast<std::uint64_t>(seed));
		setWallTime(static_cast<double>(localTime(2026, 3, 20, 9))); // the lucky draw is open all week
		startWith([](PlayerData& data) { data.basic.Gold = data.basic.Money = fortune; });
		diary = {};
	}

	void endWeek()
	{
		setNetworkConditions({});
		listen();
		pass(90);
	}

	void expectNothingIsGone()
	{
		ASSERT_NO_FATAL_FAILURE(expectBothSidesAgree());
		const std::int64_t boosters = piecesBought(booster);
		const std::int64_t from_shop = piecesBought(mallRow(shop_row)->ItemId);
		const std::int64_t earned = goldFromLevels() - diary.joined + fromCalendar().gold +
			diary.draws * luckyPrize(lucky_gold)->reward.gold;
		const std::int64_t spent =
			boosters * InGameItemConfig(booster)->price + from_shop * mallRow(shop_row)->DiscountPrice;
		ASSERT_EQ(basic().Gold, fortune + earned - spent);
		ASSERT_LE(boosters, diary.boosters);
		ASSERT_GE(boosters, diary.boosters - diary.doubtful);
		ASSERT_FALSE(diary.waits_for_shop);
		ASSERT_GE(from_shop, diary.bought);
		ASSERT_LE(from_shop, diary.bought + diary.untold);
	}
};

TEST_F(WeekTest, BothSidesHoldTheSameAndNothingPaidForIsGone)
{
	// With the high seeds, the server's file or a purchase's answer is lost while a refusal, a crossed answer
	// or a prize is under way.
	for (const int seed : seedsOr({1, 2, 3, 4, 5, 6, 173, 223, 262, 273, 1003, 1016, 1044, 1065, 3234}))
	{
		SCOPED_TRACE("seed " + std::to_string(seed));
		newPhone();
		setNetworkConditions({});
		beginWeek(seed);
		for (int days = 0; days < 7; ++days)
			for (int steps_left = 15; steps_left > 0; --steps_left)
				step(steps_left == 1);
		visitFriend(); // last, or the high seeds would be other weeks
		endWeek();
		ASSERT_NO_FATAL_FAILURE(expectNothingIsGone());
	}
	RecordProperty("lost_and_not_bought", settled[0]);
	RecordProperty("lost_and_bought", settled[1]);
}

// The same player has a second device. It takes over while the first one's link is dead, and nobody has
// noticed: what that one has sent since is lost on the way. Each comes back several times, now and then as an
// older copy of its folder, and its clock is put right.
struct TwoDevicesTest : WeekTest
{
	// A lost server gets the player back from the device that comes first, and that one may lack the latest
	// progress.
	TwoDevicesTest() { server_may_be_lost = false; }

	std::string device;

	void goOnWith(const std::string& other)
	{
		leaveShop();
		setNetworkConditions({});
		takeDevice(device = other);
		signIn();
		listen();
	}

	void playSome(int most_deeds)
	{
		for (int deeds = randomUpTo(most_deeds); deeds > 0; --deeds)
		{
			diary.boosters += play();
			pass(CheckNetConnected() ? slowest_answer : randomFraction());
		}
	}

	void playWithoutLink(int most_deeds)
	{
		setNetworkConditions({.reachable = false});
		startGame();
		pass(20);
		listen();
		playSome(most_deeds);
		closePlayerData();
		setNetworkConditions({});
	}

	// Wins of the account wait on the device when a guest, who has come further, joins it.
	void joinGuest()
	{
		playWithoutLink(8);
		signed_in = false;
		startGame();
		pass(2);
		for (int wins = randomUpTo(12); wins > 0; --wins)
			player().mMapMgr.UploadPVE(
				{.level = basic().MaxMap, .score = 90000, .moves = 9, .time = wallSeconds()});
		const std::int64_t highest = basic().MaxMap;
		pass(2);
		closePlayerData();

		reachable(false);
		signed_in = true;
		startGame();
		pass(20);
		const std::int64_t gold = goldFromLevels();
		const std::int64_t at_least = std::max(highest, basic().MaxMap);
		closePlayerData();
		reachable(true);
		signIn();
		diary.joined = goldFromLevels() - gold;
		ASSERT_EQ(basic().MaxMap, at_least);
		ASSERT_NO_FATAL_FAILURE(expectBothSidesAgree());
	}

	// Without a link the copy then gives out numbers that the server already has from the original.
	void goBackToCopy()
	{
		const std::filesystem::path original = folder / device;
		const std::filesystem::path copy = folder / "copy";
		setNetworkConditions({});
		pass(60);
		std::filesystem::copy(original, copy, std::filesystem::copy_options::recursive);
		playSome(4);
		pass(60);
		ASSERT_TRUE(player().mPacketCache.isThrough()); // else it goes with the original
		leaveShop();
		closePlayerData();
		std::filesystem::remove_all(original);
		std::filesystem::rename(copy, original);
		takeDevice(device);
		playWithoutLink(8);
		goOnWith(device);
	}

	// By less than a day, which would bring tomorrow's draw today.
	void playWithClockAhead()
	{
		const std::int64_t left_of_day = midnightOf(wallSeconds(), 1) - wallSeconds();
		const double ahead = randomFraction() * static_cast<double>(left_of_day) / 2;
		setWallTime(static_cast<double>(wallSeconds()) + ahead);
		playSome(6);
		setWallTime(static_cast<double>(wallSeconds()) - ahead);
	}

	void changeDevice()
	{
		setNetworkConditions({.delay = 10'000});
		for (int deeds = randomUpTo(8); deeds > 1; --deeds)
		{
			diary.boosters += play();
			pass(randomFraction());
		}
		goOnWith(device == "phone" ? "tablet" : "phone");
	}
};

TEST_F(TwoDevicesTest, LoseNothingToEachOther)
{
	for (const int seed : seedsOr({1, 2, 3, 4, 14}))
	{
		SCOPED_TRACE("seed " + std::to_string(seed));
		visited = seed % 2 == 0 ? "mali" : ""; // the account is at home, or at a friend's server
		newPhone();
		goOnWith("phone");
		beginWeek(seed);
		ASSERT_NO_FATAL_FAILURE(joinGuest());
		for (int days = 0; days < 7; ++days)
			for (int steps_left = 15; steps_left > 0; --steps_left)
			{
				step(steps_left == 1);
				if (const int chance = randomUpTo(40); chance <= 5)
					changeDevice();
				else if (chance == 6)
					ASSERT_NO_FATAL_FAILURE(goBackToCopy());
				else if (chance <= 9)
					playWithClockAhead();
			}
		for (const char* last : {"phone", "tablet"}) // either may hold what the other has never seen
		{
			goOnWith(last);
			endWeek();
		}
		ASSERT_NO_FATAL_FAILURE(expectNothingIsGone());
	}
}
