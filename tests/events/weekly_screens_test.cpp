// The entrance, the star battle and the monster road, with the game's own server behind them.
#include "events/weekly_fixture.h"

TEST_F(WeeklyScreensTest, TheEntranceOpensByLevelAndMarksWhatCanBePlayedToday)
{
	const struct
	{
		int day, highest;
		bool star_battle, monster_road;
		int dots;
	} cases[] = {{monday, 1026, true, false, 0}, {tuesday, 1025, false, false, 0},
		{tuesday, 1031, true, true, 1}, {saturday, 1030, true, false, 1}, {saturday, 1031, true, true, 2}};
	for (const auto& [day, highest, star_battle, monster_road, dots] : cases)
	{
		SCOPED_TRACE(testing::Message() << "day " << day << ", level " << highest);
		beOn(day);
		standAt(highest);
		refrshAllTips(); // asks for the weekend's free plays
		playQuickly(2);
		setSetting("haveShowLWAR", wallSeconds() / 86400);
		const auto dots_of_the_map = timesRead("!");
		openEventsFromMap();
		playQuickly(1);
		EXPECT_EQ(pressable("events.star_battle") != nullptr, star_battle);
		EXPECT_EQ(pressable("events.monster_road") != nullptr, monster_road);
		EXPECT_EQ(timesRead("!") - dots_of_the_map, dots);
		EXPECT_FALSE(pressable("events.update"));
		press("events.close");
	}
	checkUpdateData.warn = notice_mode::on_demand;
	checkUpdateData.fullpathIcon = "/etc/passwd";
	openEventsFromMap();
	playQuickly(1);
	press("events.update");
	EXPECT_EQ(popups(), Layouts{"Gui27.65"});
}

TEST_F(WeeklyScreensTest, EachIsIntroducedOnceAndFoundAgainAfterARun)
{
	standAt(star_battle_opens_at);
	enterMap(weekend_level);
	EXPECT_EQ(popups(), Layouts{"Gui32"});
	enterMap(0, true);
	EXPECT_EQ(popups(), Layouts{"Gui31.9"}) << "and not the new level's panel over it";
	enterMap();
	EXPECT_EQ(popups(), Layouts{});
	standAt(monster_road_opens_at);
	enterMap(0, true);
	press("monster_road_intro.monster_road");
	EXPECT_EQ(popups(), Layouts{"Gui32"});
	enterMap(weekday_level);
	EXPECT_EQ(popups(), Layouts{"Gui31.1"});
}

TEST_F(WeeklyScreensTest, TheCountdownRunsToTheEndOfSunday)
{
	const auto left = [](int days, int hours, int minutes)
	{
		return text(1393) + std::to_string(days) + text(99) + std::to_string(hours) + text(1394) +
			std::to_string(minutes) + text(1395);
	};
	const std::tuple<int, int, std::string> cases[] = {{monday, weekday_level, text(3863)},
		{tuesday, weekday_level, left(5, 0, 59)}, {friday, weekend_level, text(3883)},
		{saturday, weekend_level, left(1, 0, 59)}, {sunday, weekday_level, left(0, 0, 59)}};
	for (const auto& [day, level, words] : cases)
	{
		beOn(day, 23);
		open(level);
		EXPECT_TRUE(reads(words)) << words;
	}
	playQuickly(60);
	EXPECT_TRUE(reads(left(0, 0, 58)));
}

TEST_F(WeeklyScreensTest, TwoStartsOfTodayBringFreePlaysOnce)
{
	const struct
	{
		int day, starts, days_ago, plays, starts_kept;
	} cases[] = {{monday, 2, 0, 0, 0}, {tuesday, 1, 0, 0, 1}, {tuesday, 2, 1, 0, 0}, {tuesday, 2, 0, 2, 0},
		{tuesday, 3, 0, 2, 3}};
	for (const auto& [day, starts, days_ago, plays, starts_kept] : cases)
	{
		beOn(day);
		setSetting("gainSWfreetime", starts);
		setSetting("TodayFreeTime", dayOfYear(wallSeconds()) - days_ago);
		open(weekday_level);
		EXPECT_EQ(playsLeft(weekday_level), plays) << day << ", " << starts;
		EXPECT_EQ(settingNumber("gainSWfreetime"), starts_kept) << day << ", " << starts;
	}
}

TEST_F(WeeklyScreensTest, SixtyStarsAreRankedAndEachReplyReplacesTheLast)
{
	beOn(tuesday);
	befriend(2);
	open(weekday_level);
	const auto hear = [](std::int64_t mine, std::int64_t first, std::int64_t second)
	{
		getFriendActRankCallback(Value::Record{{std::to_string(g_client.GetPlayerId()), mine},
			{std::to_string(first_neighbour), first}, {std::to_string(first_neighbour + 1), second}});
	};
	hear(60, 59, 61);
	EXPECT_TRUE(reads(rank(2)));
	EXPECT_FALSE(reads("59"));
	press("star_battle.my_prize");
	EXPECT_TRUE(reads(text(144) + "2" + text(145) + "\n(" + text(1396) + ")"));
	EXPECT_FALSE(pressable("star_battle_prize.take")) << "the week is not over";
	press("star_battle_prize.close");

	getFriendActRankCallback(Value::Record{{std::to_string(g_client.GetPlayerId()), Value::List{1, 2, 3}}});
	EXPECT_TRUE(reads(rank(2))) << "that was the monster road's";
	hear(59, 0, 61);
	EXPECT_TRUE(reads(text(152)));
}

TEST_F(WeeklyScreensTest, TheTiersScrollOnAsTheyAreTaken)
{
	beOn(tuesday);
	havePlayed(weekday_level, 1000, 500);
	open(weekday_level);
	for (int tier = 1; tier <= 6; ++tier)
	{
		const std::string name = "star_battle.take_reward_" + std::to_string(tier);
		press(name);
		EXPECT_FALSE(g_client.player->mActMgr.IsCanGetStarWarLevelReward(tier));
		EXPECT_FALSE(pressable(name));
	}
	const std::string not_yet = text(154) + "700" + text(155);
	press("star_battle.take_reward_7");
	EXPECT_TRUE(reads(not_yet));
	press("star_battle.player");
	EXPECT_FALSE(reads(not_yet));
}

TEST_F(WeeklyScreensTest, ABoxOpensAtOnceAndTheSecondClickLeavesTheNextOneShut)
{
	const auto coins = [] { return g_client.player->mBasicInfo.unit.Money; };
	beOn(saturday);
	standAt(monster_road_opens_at);
	havePlayed(weekend_level, 700000, 0); // two boxes
	open(weekend_level);
	const std::int64_t before = coins();
	press("monster_road.take_score_box", 0.1);
	const std::int64_t after_one = coins();
	EXPECT_GT(after_one, before);
	touchBegan(0, lastTouchPoint());
	touchEnded(0, lastTouchPoint());
	playQuickly(4);
	EXPECT_EQ(coins(), after_one);
}

TEST_F(WeeklyScreensTest, EachScreenOffersItsOwnPrizeOfLastWeek)
{
	befriend(40);
	beOn(sunday);
	havePlayed(weekday_level, 1000, 90'000);
	havePlayed(weekend_level, 90'000'000, 10);
	beOn(next_tuesday);
	const std::int64_t coins = GetBasicInfo().unit.Money;

	setNetworkConditions({.delay = 2});
	gui31_init(nullptr);
	playQuickly(1);
	press("star_battle.close", 0.1);
	gui32_init(nullptr);
	playQuickly(3.4);
	EXPECT_EQ(popups(), Layouts{"Gui32"}) << "only the star battle's rank has come";
	setNetworkConditions({});
	playQuickly(8);
	EXPECT_TRUE(reads(text(141) + "1" + text(142)));
	press("monster_road_prize.take");
	press("monster_road.close");
	EXPECT_EQ(GetBasicInfo().unit.Money, coins + Activity_Reward(weekend_level).ranks[0].money);

	open(weekday_level);
	press("star_battle_prize.take");
	EXPECT_TRUE(g_client.player->mActMgr.isRankPrizeTaken(weekday_level));
	press("star_battle.close");
	open(weekday_level);
	EXPECT_EQ(popups(), Layouts{"Gui31.1"});
}

TEST_F(WeeklyScreensTest, WhoGetsNoPrizeReadsWhy)
{
	constexpr int next_monday = 9, monday_after = 16;
	constexpr int too_few_friends = 6, still_counted = 7, no_prize = 3860, by_mail = 4384;
	beOn(sunday);
	befriend(5);
	havePlayed(weekday_level, 1000, 90'000);
	havePlayed(weekend_level, 90'000'000, 10);
	beOn(next_monday, 0);
	open(weekday_level);
	press("star_battle.my_prize");
	EXPECT_TRUE(says(still_counted));
	beOn(next_monday, 1);
	EXPECT_TRUE(says(too_few_friends)) << "the best of six has been told of three better ones";
	press("star_battle_prize.close");
	press("star_battle.close");

	open(weekend_level);
	press("monster_road.take_score_box", 1);
	EXPECT_TRUE(says(by_mail)) << "last weekend's score stands above the box";
	press("monster_road.close");

	befriend(40);
	beOn(monday_after);
	open(weekday_level);
	press("star_battle.my_prize");
	EXPECT_TRUE(says(no_prize));
}

TEST_F(WeeklyScreensTest, AnotherAccountSeesNothingOfThePlayerBefore)
{
	beOn(saturday);
	havePlayed(weekday_level, 1000, 4321);
	havePlayed(weekend_level, 7654, 10);
	for (const auto& [level, total] : {std::pair(weekday_level, "4,321"), std::pair(weekend_level, "7,654")})
	{
		open(level);
		const auto reopen = level == weekday_level ? gui31_init : gui32_init;
		setNetworkConditions({.delay = 1});
		reopen(nullptr, false);
		playQuickly(0.5);
		EXPECT_TRUE(reads(total));
		++g_client.status.accountId;
		reopen(nullptr, false);
		--g_client.status.accountId;
		playQuickly(0.5);
		EXPECT_FALSE(reads(total));
		setNetworkConditions({});
		playQuickly(3);
	}
}
