// What the server grants for a day of the rescue, and what it takes for a second chance.
#include "core/clock.h"
#include "rules/calendar.h"
#include "rules/events/rescue.h"
#include "rules/protocol/message_code.h"
#include "rules/protocol/result_codes.h"
#include "server/operations/operations.h"

#include <gtest/gtest.h>

struct RescueOnServer : testing::Test
{
	RescueOnServer()
	{
		goToDay(1);
		openRescueChain(player.missions, 1008, wallSeconds());
	}
	~RescueOnServer() override { useSystemClock(); }

	static void goToDay(int number, int minute = 0) { setWallTime(localTime(2026, 3, number, 9, minute)); }
	MissionRecord& day(int number) { return player.missions.at(missionOfDay(number)); }
	int ask(std::string_view name, int number)
	{
		const Value::List mission(1, missionOfDay(number));
		return carryOut({static_cast<int>(SYS_MISSION), cGetMessageCode(name), mission}, player).error;
	}

	PlayerData player;
};

TEST_F(RescueOnServer, ADayPaysWhatItsRowShowsOnceAndNotBeforeItsTime)
{
	EXPECT_NE(ask("GetRewardRescue", 1), 0) << "not done";
	EXPECT_NE(ask("GetRewardRescue", 8), 0) << "no such day";
	day(1).isDone = day(2).isDone = MISSION_DONE;
	EXPECT_NE(ask("GetRewardRescue", 2), 0) << "done ahead";

	goToDay(20);
	const BasicRecord before = player.basic;
	EXPECT_EQ(ask("GetRewardRescue", 1), 0);
	EXPECT_EQ(ask("GetRewardRescue", 2), 0);
	EXPECT_NE(ask("GetRewardRescue", 1), 0) << "twice";
	EXPECT_EQ(player.basic.Money - before.Money, 28888);
	EXPECT_EQ(player.basic.Gold, before.Gold);
	EXPECT_EQ(player.items.size(), 2u);
	EXPECT_EQ(player.items[110000009].Count, 4);
	EXPECT_EQ(player.items[110000003].Count, 1);
	EXPECT_EQ(day(2).isClaim, 1);
}

TEST_F(RescueOnServer, ASecondChanceIsPaidOnceAndLastsAWholeDay)
{
	player.basic.Gold = 89;
	EXPECT_EQ(ask("RestartRescue", 1), ERROR_INDEX) << "it still runs";
	goToDay(3);
	EXPECT_EQ(ask("RestartRescue", 1), NOT_ENOUGH_GOLD);
	player.basic.Gold = 500;
	EXPECT_EQ(ask("RestartRescue", 1), 0);
	EXPECT_NE(ask("RestartRescue", 2), 0) << "one at a time";
	goToDay(3, 9);
	ask("RestartRescue", 1);
	EXPECT_EQ(day(1).isDone, MISSION_RESTARTING) << "its wait is not over";

	goToDay(6); // nobody has looked for days
	EXPECT_EQ(ask("RestartRescue", 1), 0);
	EXPECT_EQ(player.basic.Gold, 410);
	passRescueDay(player.missions, 1009, localTime(2026, 3, 7, 8, 59), 1);
	EXPECT_EQ(day(1).isDone, MISSION_DONE);
}

TEST_F(RescueOnServer, NoDayWaitsForTheDateOfAClockThatRanAhead)
{
	player.missions.clear();
	openRescueChain(player.missions, 1008, localTime(2028, 5, 9, 23)); // two years ahead
	day(1).isDone = day(7).isDone = MISSION_DONE;
	EXPECT_EQ(ask("GetRewardRescue", 1), 0);
	EXPECT_EQ(ask("GetRewardRescue", 7), 0);
	EXPECT_TRUE(isRunning(day(2), wallSeconds()));

	// Shortly before that date each day has its own time again, and only the first one runs.
	setWallTime(localTime(2028, 5, 8, 23, 30));
	EXPECT_TRUE(isRunning(day(1), wallSeconds()));
	EXPECT_FALSE(isRunning(day(2), wallSeconds()));

	goToDay(1);
	const std::int64_t now = wallSeconds();
	const struct
	{
		std::int64_t clock_ahead, waits;
	} chances[] = {
		{0, 600}, {clocks_may_differ, clocks_may_differ + 600}, {clocks_may_differ + 1, 0}, {ONE_DAY_SEC, 0}};
	for (const auto& [clock_ahead, waits] : chances)
	{
		beginSecondChance(day(3), now + clock_ahead);
		EXPECT_FALSE(waits > 0 && canBeSaved(day(3), now + waits - 1)) << clock_ahead;
		EXPECT_TRUE(canBeSaved(day(3), now + waits)) << clock_ahead;
	}
}

TEST_F(RescueOnServer, AClockThatIsWrongForAWhileTakesNoFriend)
{
	const std::int64_t now = wallSeconds();
	passRescueDay(player.missions, 1009, now + 700 * ONE_DAY_SEC, 1);
	EXPECT_TRUE(isMissed(day(1), now + 700 * ONE_DAY_SEC));
	passRescueDay(player.missions, 1009, now, 1);
	EXPECT_EQ(ask("GetRewardRescue", 1), 0);
}

TEST_F(RescueOnServer, AWrongClockTakesNoSecondChance)
{
	player.basic.Gold = 340;
	goToDay(20);
	EXPECT_EQ(ask("RestartRescue", 7), 0);
	setWallTime(localTime(2020, 1, 1)); // days later, after the battery was empty
	ask("RestartRescue", 7);
	EXPECT_TRUE(canBeSaved(day(7), wallSeconds()));
	goToDay(26);
	EXPECT_EQ(ask("RestartRescue", 7), 0);
	for (const std::int64_t wrong_by : {-2000 * ONE_DAY_SEC, -3 * ONE_DAY_SEC, ONE_DAY_SEC - 1})
		EXPECT_TRUE(isRunning(day(7), wallSeconds() + wrong_by)) << wrong_by;

	beginSecondChance(day(7), wallSeconds() + 3 * ONE_DAY_SEC);
	passRescueDay(player.missions, 1059, wallSeconds(), 1);
	EXPECT_EQ(ask("GetRewardRescue", 7), 0) << "the reward doesn't wait for three days either";
}

TEST_F(RescueOnServer, WhoPassesTheLevelAfterTheWaitHasSavedTheFriendWithoutALook)
{
	player.basic.Gold = 90;
	goToDay(3);
	ask("RestartRescue", 1);
	passRescueDay(player.missions, 1009, localTime(2026, 3, 3, 9, 9), 1);
	EXPECT_EQ(day(1).isDone, MISSION_RESTARTING);
	goToDay(6);
	passRescueDay(player.missions, 1009, wallSeconds(), 1);
	EXPECT_EQ(ask("GetRewardRescue", 1), 0);
}
