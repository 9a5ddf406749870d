// A week at the events as the server holds it: plays, runs, prizes, rankings, and the Monday that ends it.
#include "server/both_sides.h"

#include "player/progress/event_replies.h"
#include "rules/calendar.h"
#include "rules/events/weekly_events.h"
#include "rules/protocol/result_codes.h"
#include "server/event_standings.h"
#include "server/neighbours.h"

namespace
{
using namespace event_refusal;

constexpr std::int64_t unbeaten_score = 90'000'000;

// In March 2026 the 2nd, 9th, 16th and 23rd are Mondays.
void setDate(int day, int hour = 12, int minute = 0, int second = 0)
{
	setWallTime(static_cast<double>(localTime(2026, 3, day, hour, minute, second)));
}
}

// --- The server alone.

struct EventsTest : testing::Test
{
	EventsTest()
	{
		setDate(2);
		me = newPlayerData(1, 0, wallSeconds());
		me.basic.Gold = 100;
	}
	~EventsTest() override { useSystemClock(); }

	OperationResult ask(std::string_view name, Value::List arguments = {}, SystemId system = SYS_ACTIVITY)
	{
		catchUp(me, world);
		return carryOut({static_cast<int>(system), cGetMessageCode(name), std::move(arguments)}, me, world);
	}
	int start(int level) { return ask("readyGo", {level, wallSeconds()}).error; }
	int end(int level, std::int64_t score, std::int64_t collected = 0)
	{
		return ask("upload", {level, score, 3, 25, 90, wallSeconds(), Value::Record(), 2.1, collected}).error;
	}
	int freePlays(int level)
	{
		return level == weekday_level ? ask("addPlayTime", {99, true, 2}).error
									  : ask("addWeekendPlayTime", {99, 2, true}).error;
	}
	void play(int level, std::int64_t score, std::int64_t collected)
	{
		freePlays(level);
		ASSERT_EQ(start(level), 0);
		ASSERT_EQ(end(level, score, collected), 0);
	}
	void befriend(int count)
	{
		for (std::int64_t id = first_neighbour; id < first_neighbour + count; ++id)
			me.friends[id] = {.FriendId = id};
	}
	std::ptrdiff_t lettersFromTheGame() const
	{
		return std::ranges::count(me.mails, MAIL_TYPE_SYS, [](const auto& held) { return held.second.type; });
	}
	Value ranking(std::string_view name, int of, int success = 12)
	{
		const OperationResult result = ask(name, {of}, SYS_SOCIAL);
		EXPECT_EQ(result.success, success) << name;
		return result.extra;
	}

	World world;
	PlayerData me;
};

TEST_F(EventsTest, EachIsOpenFromItsFirstSecondToItsLast)
{
	const struct
	{
		int level, day, hour, minute, refusal;
	} starts[] = {{weekday_level, 2, 23, 59, closed}, {weekday_level, 3, 0, 0, 0},
		{first_festival_level, 5, 23, 59, closed}, {first_festival_level, 6, 0, 0, 0},
		{weekend_level, 6, 23, 59, closed}, {weekend_level, 7, 0, 0, 0}, {weekend_level, 8, 23, 59, 0},
		{weekday_level, 8, 23, 59, 0}, {weekend_level, 9, 0, 0, closed}, {weekday_level, 9, 0, 0, closed},
		{first_festival_level, 18, 23, 59, 0}, {first_festival_level, 19, 0, 0, closed}};
	for (const auto& [level, day, hour, minute, refusal] : starts)
	{
		setDate(day, hour, minute);
		freePlays(level);
		EXPECT_EQ(start(level), refusal) << level << " on the " << day << " at " << hour;
	}
}

TEST_F(EventsTest, PlaysAreGivenOnceADayAndSoldForGold)
{
	setDate(7);
	for (const auto& [level, plays, none_left] :
		{std::tuple(weekday_level, 2, no_weekday_plays), std::tuple(weekend_level, 3, no_weekend_plays)})
	{
		EXPECT_EQ(start(level), none_left);
		for (int run = 0; run < plays; ++run)
			play(level, 1000, 1); // each asks for the free ones again
		freePlays(level);
		EXPECT_EQ(start(level), none_left);
	}
	EXPECT_EQ(ask("addWeekendPlayTime", {99, 2, false}).error, 0);
	EXPECT_EQ(ask("addPlayTime", {2, false, 2}).error, NOT_ENOUGH_GOLD);
	EXPECT_EQ(me.basic.Gold, 40);
	EXPECT_EQ(me.cooldowns[COOL_WEEKENDACT].Flag1, 2);
	setDate(8);
	EXPECT_EQ(start(weekend_level), no_weekend_plays) << "yesterday's are gone";
}

TEST_F(EventsTest, OnlyARunThatWasBegunIsBookedAndOnlyOnce)
{
	setDate(7);
	EXPECT_NE(end(weekday_level, 1000, 50), 0);
	freePlays(weekday_level);
	start(weekday_level);
	EXPECT_NE(end(weekend_level, 1000, 50), 0);
	EXPECT_NE(end(weekday_level, 1000, -50), 0);
	EXPECT_EQ(end(weekday_level, 1000, 50), 0);
	EXPECT_NE(end(weekday_level, 1000, 50), 0);
	EXPECT_EQ(me.activities[weekday_level].record, 50);
	EXPECT_EQ(me.activities[weekday_level].honorPve, 0) << "the game said three";
}

TEST_F(EventsTest, TheFestivalIsPlayedInOrderAndPaidOnce)
{
	setDate(10);
	EXPECT_EQ(ask("readyGo", {first_festival_level, wallSeconds() + 86400}).error, wrong_clock);
	EXPECT_NE(start(first_festival_level + 1), 0);
	for (const auto& [stage, score] : {std::pair(0, 900'000), std::pair(1, 900'000), std::pair(2, 0)})
	{
		EXPECT_EQ(start(first_festival_level + stage), 0);
		EXPECT_EQ(end(first_festival_level + stage, score), 0);
	}
	EXPECT_EQ(me.basic.Stamina, NEW_PLAYER_STAMINA - 5);
	EXPECT_NE(start(first_festival_level + 1), 0) << "a lost stage closes the later ones";
}

TEST_F(EventsTest, EachTierPaysOnceAWeekAtItsOwnTotal)
{
	const ActivityRewards& weekend = Activity_Reward(weekend_level);
	const std::int64_t stars = Activity_Reward(weekday_level).stars[0].num;
	for (const int saturday : {7, 14})
	{
		setDate(saturday);
		play(weekday_level, unbeaten_score, stars - 1);
		EXPECT_EQ(ask("GetLevelReward", {weekday_level, 1}).error, not_reached);
		play(weekday_level, 0, 1);
		const std::int64_t coins = me.basic.Money;
		EXPECT_EQ(readGranted(ask("GetLevelReward", {weekday_level, 1}).extra).money, 1000);
		EXPECT_EQ(ask("GetLevelReward", {weekday_level, 1}).error, star_tier_taken);
		EXPECT_EQ(ask("GetLevelReward", {weekday_level, 8}).error, ERROR_INDEX);
		EXPECT_EQ(me.basic.Money, coins + 1000);

		play(weekend_level, weekend.score[1].num, weekend.coins[0].num);
		EXPECT_EQ(ask("GetWeekendScoreReward", {2}).error, 0);
		EXPECT_EQ(ask("GetWeekendCoinReward", {2}).error, box_not_reached);
		EXPECT_EQ(readGranted(ask("GetWeekendCoinReward", {1}).extra).items, std::vector{110000009});
		EXPECT_EQ(ask("GetWeekendCoinReward", {1}).error, box_taken);
	}
}

TEST_F(EventsTest, WhatNobodyCameForIsMailedOnceTheWeekIsCounted)
{
	const auto mailed = [this]
	{
		ask("enterScene");
		return lettersFromTheGame();
	};
	const std::vector<RewardTier>& tiers = Activity_Reward(weekday_level).stars;
	setDate(8, 23);
	play(weekday_level, 1000, tiers[1].num);
	EXPECT_EQ(ask("GetLevelReward", {weekday_level, 1}).error, 0);
	start(weekday_level);
	setDate(9, 0, 59);
	end(weekday_level, 1000, tiers[2].num - tiers[1].num);
	EXPECT_EQ(mailed(), 0);
	setDate(9, 1);
	EXPECT_EQ(mailed(), 2) << "the second tier, and the one that was reached after midnight";
	EXPECT_EQ(me.mails.rbegin()->second.itemId, tiers[2].reward.items[0].id);
	me.mails.clear();
	setDate(11);
	EXPECT_EQ(mailed(), 0);
}

TEST_F(EventsTest, WhoIsSeenInMondaysFirstHourAndThenStaysAwayStillGetsHisPrizes)
{
	for (const auto& [day, hour] : {std::pair(16, 0), std::pair(17, 10), std::pair(31, 10)})
	{
		me = newPlayerData(1, 0, wallSeconds());
		setDate(8, 23);
		play(weekday_level, 1000, Activity_Reward(weekday_level).stars.back().num);
		setDate(9, 0, 10);
		ask("enterScene");
		EXPECT_EQ(lettersFromTheGame(), 0);
		setDate(day, hour);
		ask("enterScene");
		EXPECT_EQ(lettersFromTheGame(), 7) << "on the " << day;
	}
}

TEST_F(EventsTest, AWeekThatAWrongClockHasClosedGoesOnAndPaysEachPrizeOnce)
{
	const std::int64_t last = Activity_Reward(weekday_level).stars.back().num;
	const auto claim = [this](int tier) { return ask("GetLevelReward", {weekday_level, tier}).error; };
	const auto claimForRank = [this] { return ask("GetFriendRankReward", {weekday_level}).error; };
	const auto stars = [this]
	{
		ask("enterScene");
		return me.activities[weekday_level].record;
	};
	befriend(12);
	setDate(8, 15);
	play(weekday_level, 1000, last - 50);
	EXPECT_EQ(claim(1), 0);

	for (const int wrong_day : {10, 15}) // the second is a Sunday
	{
		setDate(wrong_day);
		play(weekday_level, 1000, 40);
		EXPECT_EQ(lettersFromTheGame(), 5) << "for the tiers from 2 to 6";
	}
	EXPECT_EQ(claim(1), 0);
	EXPECT_EQ(claimForRank(), 0);

	setDate(8, 20);
	EXPECT_EQ(stars(), last - 50);
	EXPECT_EQ(claim(2), star_tier_taken);
	play(weekday_level, 1000, 50);
	EXPECT_EQ(claim(7), 0);

	setDate(9, 2);
	EXPECT_EQ(stars(), 80);
	EXPECT_EQ(claim(1), star_tier_taken);
	EXPECT_EQ(claimForRank(), rank_prize_taken);
	EXPECT_EQ(lettersFromTheGame(), 5);

	setWallTime(0); // a machine whose battery is empty
	EXPECT_EQ(stars(), 0);
	EXPECT_EQ(me.activities[weekday_level].mapId, weekday_level);
}

TEST_F(EventsTest, LastWeeksRankPaysAmongTenFriendsFromOneOClock)
{
	setDate(8);
	play(weekday_level, 1000, 5000);
	play(weekend_level, 10, 1);
	befriend(8);
	setDate(9, 0, 59);
	EXPECT_EQ(ask("GetFriendRankReward", {weekday_level}).error, still_counting);
	setDate(9, 1);
	EXPECT_EQ(ask("GetFriendRankReward", {weekday_level}).error, too_few_friends);
	EXPECT_EQ(ask("GetFriendAndGlobalRank", {weekday_level}).extra["myFriendRank"].whole(), 0);
	befriend(12);
	EXPECT_EQ(ask("GetFriendAndGlobalRank", {weekday_level}).extra["myFriendRank"].whole(), 1);
	EXPECT_EQ(ask("GetFriendAndGlobalRank", {weekend_level}).extra["myFriendRank"].whole(), 13);
	EXPECT_EQ(ask("GetFriendRankReward", {weekend_level}).error, not_reached);
	EXPECT_EQ(ask("GetFriendRankReward", {weekday_level}).error, 0);
	EXPECT_EQ(ask("GetFriendRankReward", {weekday_level}).error, rank_prize_taken);
	EXPECT_EQ(me.basic.Gold, 100 + Activity_Reward(weekday_level).ranks[0].gold);
	EXPECT_TRUE(isRunning(me.cooldowns, COOL_STARWAR_GLOBAL_REWARD, localTime(2026, 3, 15, 23, 59, 59)));
	EXPECT_FALSE(isRunning(me.cooldowns, COOL_STARWAR_FRIEND_REWARD, localTime(2026, 3, 16)));
	setDate(16);
	EXPECT_EQ(ask("GetFriendRankReward", {weekday_level}).error, not_reached) << "a week without a run";
}

TEST_F(EventsTest, OnTheMonsterRoadFriendsWhoHaveNotPlayedCountAmongTheTen)
{
	const auto place = [this](int level)
	{ return ask("GetFriendAndGlobalRank", {level}).extra["myFriendRank"].whole(); };
	setDate(8);
	play(weekday_level, 1000, 5000);
	play(weekend_level, unbeaten_score, 1);
	setDate(9, 1);
	for (std::int64_t idler = 2; idler <= 10; ++idler)
	{
		EXPECT_EQ(place(weekend_level), 0) << "with " << idler - 1 << " in the ranking";
		me.friends[idler] = {.FriendId = idler};
	}
	EXPECT_EQ(place(weekend_level), 1);
	EXPECT_EQ(place(weekday_level), 0) << "there they don't stand in the ranking";
	EXPECT_EQ(ask("GetFriendRankReward", {weekend_level}).error, 0);
	setDate(16, 1);
	EXPECT_EQ(place(weekend_level), 0) << "nobody has played";
	EXPECT_EQ(ask("GetFriendRankReward", {weekend_level}).error, not_reached);
}

TEST_F(EventsTest, EachRankingHasItsOwnForm)
{
	const std::int64_t id = me.profile.PlayerId;
	setDate(7, 0, 0, 1);
	EXPECT_FALSE(readActRanking(ranking("getGlobleActRank", weekend_level)).empty());
	play(weekday_level, 1000, 70);
	play(weekend_level, unbeaten_score, 7);
	befriend(2);
	EXPECT_EQ(readFriendsStars(ranking("getFriendActRank", weekday_level)).value().at(id), 70);
	EXPECT_FALSE(readFriendsWeekend(ranking("getFriendActRank", weekday_level)));
	EXPECT_FALSE(readFriendsStars(ranking("getFriendActRank", weekend_level)));
	EXPECT_EQ(ask("getGlobleActRank", {first_festival_level}, SYS_SOCIAL).error, 9);

	setDate(10);
	EXPECT_EQ(readFriendsStars(ranking("getFriendActRank", weekday_level)).value().at(id), 0);
	const auto friends = readFriendsWeekend(ranking("getFriendLastActRank", weekend_level)).value();
	EXPECT_EQ(friends.size(), 3u);
	EXPECT_EQ(friends.at(id).score, unbeaten_score);
	EXPECT_EQ(friends.at(id).coins, 7);
	const std::vector<ActRankRow> rows = readActRanking(ranking("getGlobleLastActRank", weekend_level));
	ASSERT_EQ(rows.size(), 100u);
	EXPECT_EQ(std::tuple(rows[0].FriendId, rows[0].Record, rows[0].Score), std::tuple(id, unbeaten_score, 7));
	EXPECT_TRUE(std::ranges::is_sorted(rows, std::greater(), &ActRankRow::Record));
}

TEST_F(EventsTest, OnlyTheChampionHasTheWordAndOthersBringFlowers)
{
	const auto champion = [this] { return readChampion(ask("GetChampionInfo").extra).value(); };
	const ChampionInfo neighbour = champion();
	EXPECT_GE(neighbour.championTimes, 1);
	EXPECT_NE(ask("SendChampionWords", {"hello"}).error, 0);
	const Value thanks = ask("SendChampionFlower").extra;
	EXPECT_EQ(me.basic.Money + me.basic.Gold - 100, thanks["money"].whole() + thanks["gold"].whole());
	EXPECT_EQ(ask("SendChampionFlower").error, flower_given);
	EXPECT_EQ(champion().Flower, neighbour.Flower + 1);

	for (const int sunday : {8, 15})
	{
		setDate(sunday);
		play(weekend_level, unbeaten_score, 1);
	}
	setDate(17);
	std::string hundred;
	while (hundred.size() < 300)
		hundred += "บ";
	EXPECT_EQ(ask("SendChampionWords", {hundred}).error, 0);
	for (const std::string& words : {hundred + "a", std::string("1=1"), std::string("\xff"), std::string()})
		EXPECT_NE(ask("SendChampionWords", {words}).error, 0) << words;
	EXPECT_NE(ask("SendChampionFlower").error, 0);
	EXPECT_EQ(champion().Words, hundred);
	EXPECT_EQ(champion().championTimes, 2);
	setDate(24);
	EXPECT_EQ(champion().Words, "") << "a new champion";
}

TEST_F(EventsTest, TheLimitedEventAddsUpItsWeekendsAndKeepsNoNumber)
{
	const std::string phone = "66812345678";
	const auto claim = [this](const std::string& number)
	{ return ask("getRewardLimitActivity", {limited_event, number}).error; };
	for (const int day : {7, 21, 22}) // the run on the 22nd is too late to count
	{
		setDate(day, 23, 59);
		EXPECT_EQ(claim(phone), day == 22 ? 0 : no_prize_now);
		play(weekend_level, unbeaten_score, 1);
	}
	const auto rows = readLimitRanking(ranking("getGlobleMapRankLimitActivity", limited_event, 10));
	ASSERT_GT(rows.size(), 3u);
	EXPECT_EQ(rows[0].score, 2 * unbeaten_score);
	EXPECT_EQ(claim(" 0x12345678"), ERROR_INDEX);
	const Value before = me.stored();
	EXPECT_EQ(claim(phone), 0);
	EXPECT_TRUE(me.stored() == before && !world.draft.notes);
	setDate(29, 0);
	EXPECT_EQ(claim(phone), no_prize_now);
	setDate(31 + 22);
	EXPECT_EQ(claim(phone), no_prize_now) << "not played in April";
}

// --- With the game.

struct EventWeekTest : BothSidesTest
{
	actMgr& events() { return player().mActMgr; }
	ActivityRecord& totals() { return *events().getUnit(weekday_level); }
	void end(std::int64_t stars)
	{
		events().UploadPVE({.level = weekday_level, .score = 9000, .time = wallSeconds()}, stars);
	}
	Lifetime screen;
};

TEST_F(EventWeekTest, AGameRunsOverMondayAndALateRunCountsForItsOwnWeek)
{
	setDate(8, 23, 50);
	startWith([](PlayerData&) {});
	events().addPlayTime(free_weekday_plays, true);
	events().addUseItemTimes();
	aibattleCallback.set(screen, [] {});
	events().PVEReadyGo(weekday_level);
	events().PVEReadyGo(weekday_level); // pressed again before the answer
	pass(3);
	EXPECT_EQ(events().playsLeft(weekday_level), 1);
	end(40);
	events().getLevelReward(weekday_level, 1);
	events().PVEReadyGo(weekday_level);
	pass(3);
	EXPECT_FALSE(events().IsCanGetStarWarLevelReward(1));
	expectBothSidesAgree();

	pass(11 * 60);
	EXPECT_EQ(totals().record, 0);
	EXPECT_TRUE(events().IsCanGetStarWarLevelReward(1));
	reachable(false);
	end(25);
	pass(30);
	reachable(true);
	closeGame();
	pass(10);
	EXPECT_EQ(totals().record, 0);
	EXPECT_EQ(kept().last_week[weekday_level].record, 65);
	expectBothSidesAgree();
}

TEST(EventRewardsTest, EveryScreenHasItsRowsAndEveryItemAPicture)
{
	const ActivityRewards& weekday = Activity_Reward(weekday_level);
	const ActivityRewards& weekend = Activity_Reward(weekend_level);
	EXPECT_EQ((std::vector{weekday.stars.size(), weekday.ranks.size(), weekend.score.size(),
				  weekend.coins.size(), weekend.ranks.size()}),
		(std::vector<std::size_t>{7, 3, 4, 4, 3}));
	std::vector<Reward> all = weekday.ranks;
	all.insert(all.end(), weekend.ranks.begin(), weekend.ranks.end());
	for (const std::vector<RewardTier>& ladder : {weekday.stars, weekend.score, weekend.coins})
	{
		EXPECT_TRUE(std::ranges::is_sorted(ladder, {}, &RewardTier::num));
		for (const RewardTier& tier : ladder)
			all.push_back(tier.reward);
	}
	for (const Reward& reward : all)
		for (const ItemCount& item : reward.items)
			EXPECT_TRUE(item.id >= 110000001 && item.id <= 110000011 && item.id != 110000004) << item.id;
}
