// What the server makes of the game's operations, and what the game makes of its answers.
#include "server/both_sides.h"

#include "rules/calendar.h"
#include "rules/cooldown_ids.h"
#include "rules/levels/lessons.h"
#include "rules/protocol/result_codes.h"
#include "rules/shop/boosters.h"
#include "rules/shop/gifts.h"
#include "rules/shop/items.h"
#include "server/operations/tables.h"

#include <set>

namespace
{
constexpr std::int64_t booster = 110000006;

Operation operation(SystemId system, std::string_view name, Value::List arguments)
{
	return {static_cast<int>(system), cGetMessageCode(name), std::move(arguments)};
}
}

struct OperationsTest : BothSidesTest
{
	void startRich()
	{
		startWith([](PlayerData& data) { data.basic.Gold = data.basic.Money = 100'000; });
	}
	void win(std::int64_t level)
	{
		ASSERT_EQ(player().mMapMgr.PVEReadyGo({.level = level}), StartRefusal::none);
		player().mMapMgr.UploadPVE({.level = level, .score = 900'000, .moves = 9, .time = wallSeconds()});
	}
};

TEST_F(OperationsTest, EachHasItsRowAndAnUnknownOneIsRefusedAlone)
{
	// Only a server says these, or nobody any more.
	const std::set<std::string> never_sent = {"JustUpdateData", "init", "update", "regLoginInfo",
		"respPacketId", "askHoldings", "BuyJumpTime", "Rookie", "GetVIP0Reward", "DailyMission",
		"TodayReward", "addRateUsCooldown", "acceptFriend", "newMail", "delOneMail2"};
	startRich();
	std::multiset<std::pair<SystemId, std::string>> of_game = {};
	for (const NetAbstract* unit : player().units())
		for (const auto& [code, name] : unit->operations())
			if (!never_sent.contains(name) && unit != &player().mCooldownMgr)
				of_game.emplace(unit->ObjType, name);

	decltype(of_game) of_server;
	for (const OperationTable table : operationTables())
		for (const KnownOperation& known : table)
			of_server.emplace(known.system, known.name);
	decltype(of_game) on_one_side;
	std::ranges::set_symmetric_difference(of_game, of_server, std::inserter(on_one_side, on_one_side.end()));
	for (const auto& [system, name] : on_one_side)
		ADD_FAILURE() << name << " of system " << static_cast<int>(system) << " needs exactly one row";

	const auto same_player = g_client.player;
	player().GetSystem(static_cast<int>(SYS_BASIC))->sendServerCache("BuyJumpTime");
	player().mPlayerBase.sendSetPlayerName("behind");
	pass(20);
	EXPECT_EQ(g_client.player, same_player) << "nobody is reset";
	EXPECT_EQ(kept().profile.playerName, "behind");
	expectBothSidesAgree();
}

TEST_F(OperationsTest, AHeroIsSoldOnceAndOnlyForItsPrice)
{
	PlayerData buyer = newPlayerData(1, 0, wallSeconds());
	buyer.basic.Gold = 2 * 388;
	buyer.basic.Money = 28'887;
	const std::pair<int, int> slots_and_answers[] = {{0, ERROR_INDEX}, {8, ERROR_INDEX}, {1, ERROR_SOLD_OUT},
		{3, NOT_ENOUGH_MONEY}, {4, NOT_ENOUGH_GOLD}, {2, ERROR_NONE}, {2, ERROR_SOLD_OUT}};
	for (const auto& [slot, answer] : slots_and_answers)
		EXPECT_EQ(carryOut(operation(SYS_CARD, "get", {Value(slot)}), buyer).error, answer) << slot;
	EXPECT_EQ(buyer.cards.size(), 2u);
	EXPECT_EQ(buyer.basic.Gold, 388);
	EXPECT_EQ(buyer.basic.Money, 28'887);
}

TEST_F(OperationsTest, WhatARefusedOneMadeGoesWheneverTheLinkBreaks)
{
	for (double moment = 0; moment < 6; moment += 0.5)
	{
		SCOPED_TRACE(moment);
		newPhone();
		setNetworkConditions({});
		startRich();
		setNetworkConditions({.delay = 1});
		ownServer()->refuseNext("upload", ERROR_INDEX);
		win(MIN_MAPID);
		pass(moment);
		cutConnections();
		pass(60);
		expectBothSidesAgree();
	}
}

TEST_F(OperationsTest, ARefusedOneIsTakenBackAlone)
{
	startRich();
	const auto same_player = g_client.player;
	player().mPackageMgr.addTempItem(booster + one_level_copy, 1);
	ownServer()->refuseNext("gift", ERROR_INDEX);
	ownServer()->refuseNext("upload", ERROR_INDEX);
	ASSERT_TRUE(player().mPackageMgr.buygift(GIFT_SUPER));
	win(1001);
	ASSERT_TRUE(player().mPackageMgr.buyItemInGame(booster, 1));
	pass(3);

	EXPECT_EQ(g_client.player, same_player) << "nobody is reset";
	EXPECT_EQ(player().mPackageMgr.getItemCount(booster), 2) << "the bought one, and the level's copy";
	closeGame(); // and all of it is saved
	reachable(false);
	pass(20);
	EXPECT_FALSE(player().mPackageMgr.isGiftBought(GIFT_SUPER));
	EXPECT_FALSE(player().mMapMgr.getUnit(1002));
	EXPECT_EQ(basic().Gold, 100'000 - InGameItemConfig(booster)->price);
	reachable(true);
	pass(5);
	expectBothSidesAgree();
}

TEST_F(OperationsTest, AReviveCostsTheSameOnBothSides)
{
	startRich();
	ASSERT_TRUE(player().mBasicInfo.buyReliveTimes());
	pass(5);
	EXPECT_EQ(kept().basic.Gold, 100'000 - 40);
	expectBothSidesAgree();
}

// Played long before the account was made, and told in many batches.
TEST_F(OperationsTest, CatchingUpTurnsNothingBack)
{
	reachable(false);
	startGame();
	pass(20);
	for (std::int64_t level = 1001; level <= 1010; ++level)
	{
		win(level);
		setWallTime(wallSeconds() + 3600);
	}
	const BasicRecord earned = basic();
	reachable(true);
	for (int looks = 0; looks < 100; ++looks)
	{
		pass(0.1);
		ASSERT_EQ(basic().MaxMap, earned.MaxMap);
		ASSERT_EQ(basic().Money, earned.Money);
	}
	EXPECT_EQ(kept().levels.at(1001).playCountPve, 1);
	EXPECT_FALSE(kept().missions.empty());
	expectBothSidesAgree();
}

TEST_F(OperationsTest, ALostAnswerComesAgainAndIsHeardOnce)
{
	constexpr std::int64_t sold_for_coins = 8;
	startRich();
	const Lifetime screen;
	std::vector<std::int64_t> heard;
	AddPlayTimeCallback.set(screen, [&heard](std::int64_t code, const Value&) { heard.push_back(code); });
	setNetworkConditions({.delay = 1});
	ownServer()->refuseNext("addPlayTime", 77);
	player().mActMgr.addPlayTime(1, true);
	player().mPackageMgr.BuyGoods(sold_for_coins, 1);
	pass(1.5);
	ASSERT_LT(kept().basic.Money, basic().Money);
	cutConnections();
	pass(15);
	EXPECT_EQ(heard, std::vector<std::int64_t>{77});
	expectBothSidesAgree();

	cutConnections();
	pass(15);
	EXPECT_EQ(heard.size(), 1u);
}

TEST_F(OperationsTest, APlayerOfTheEarlyDaysKeepsWhatTheDeviceHolds)
{
	startWith(
		[this](PlayerData& data)
		{
			player().mMissionMgr.RescueMissionTrigger(1008, wallSeconds());
			Value stored = data.stored();
			for (const char* later :
				{"cards", "army", "missions", "friends", "mails", "activities", "from_early_days"})
				stored.asRecord().erase(later);
			data = PlayerData::read(stored).value();
		});
	ownServer()->refuseNext("SetFaceImage", ERROR_INDEX);
	player().mPlayerBase.sendSetFaceImage(2);
	pass(3);
	player().ResetData(ResetReason::server_wants_it);
	pass(3);
	EXPECT_TRUE(player().mMissionMgr.CheckRescueExist());
	EXPECT_TRUE(player().mCardMgr.getUnit(player().mArmyMgr.unit.card));
}

TEST_F(OperationsTest, TheServerPricesBoostersItself)
{
	const auto slot = [](std::int64_t cost, bool as_member = false)
	{ return Value::List{true, cost, as_member}; };
	const Value::List none = {false, 0, false};
	struct Case
	{
		std::int64_t level;
		bool member;
		Value::List slots;
		std::int64_t gold, coins; // for two such starts
	};
	const Case cases[] = {
		{1015, false, {slot(1), slot(-5), slot(0)}, 30, 90'000},
		{1015, false, {none, none, slot(70'000)}, 0, 140'000},
		{1015, false, {slot(0, true), none}, 30, 0},
		{1015, true, {slot(0, true), none}, 15, 0},
		{1010, false, {slot(0), slot(0)}, ENABLE_ROOKIE2 ? 0 : 30, 20'000},
		{1020, false, {slot(0), none, slot(0)}, 30, ENABLE_ROOKIE2 ? 0 : 70'000},
	};
	for (const Case& c : cases)
	{
		SCOPED_TRACE(&c - cases);
		PlayerData data = newPlayerData(1, 0, wallSeconds());
		data.basic.Gold = data.basic.Money = 500'000;
		data.levels[c.level] = {.mapId = c.level};
		if (c.member)
			addCooldown(data, permanentCooldown(COOL_EVENT_BUY_VIP2, wallSeconds()));
		for (int starts = 0; starts < 2; ++starts)
			carryOut(operation(SYS_MAP, "readyGo", {c.level, c.slots, wallSeconds()}), data);
		EXPECT_EQ(500'000 - data.basic.Gold, c.gold);
		EXPECT_EQ(500'000 - data.basic.Money, c.coins);
	}
}

TEST_F(OperationsTest, ThePlayersSundayCountsWithinADayOfTheServers)
{
	struct Case
	{
		int day_of_march; // the first is a Sunday
		int told;
		bool free_hour;
	};
	for (const Case& c : {Case{1, SUNDAY, true}, {2, SUNDAY, true}, {7, SUNDAY, true}, {4, SUNDAY, false},
			 {1, MONDAY, false}, {1, 4, true}})
	{
		const std::int64_t time = localTime(2026, 3, c.day_of_march, 12);
		for (const Operation& purchase :
			{operation(SYS_PACKAGE, "buyItemInGame", {ENERGY_ITEM, 1, time, 1001, "", c.told}),
				operation(SYS_PACKAGE, "buyItemInGame_NEW", {ENERGY_ITEM, 1, time, 1001, c.told})})
		{
			PlayerData data;
			data.basic.Gold = 1000;
			EXPECT_EQ(carryOut(purchase, data).error, 0);
			EXPECT_EQ(levelsCostNothing(data.cooldowns, time), c.free_hour)
				<< c.day_of_march << " " << c.told;
		}
	}
}
