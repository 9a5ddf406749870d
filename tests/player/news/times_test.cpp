// Rules that go by the device's calendar: cooldowns and time windows.
#include "player/player_fixture.h"

#include "player/news/time_windows.h"
#include "rules/calendar.h"

struct TimesTest : PlayerTest
{
	TimesTest() { start(); }
	coolDownMgr& cooldowns() { return player().mCooldownMgr; }
};

TEST_F(TimesTest, ACooldownEndsWhenItsKindSays)
{
	struct Case
	{
		std::int64_t start;
		int kind;
		std::int64_t length;
		std::int64_t last_moment;
	};
	const Case cases[] = {
		{localTime(2026, 3, 2, 23, 59, 59), COOLDOWN_DAY, 1, localTime(2026, 3, 3)},
		{localTime(2026, 3, 3), COOLDOWN_DAY, 1, localTime(2026, 3, 4)},
		{localTime(2026, 12, 29, 15), COOLDOWN_DAY, 7, localTime(2027, 1, 5)},
		{localTime(2026, 3, 2, 9), COOLDOWN_SEC, 120, localTime(2026, 3, 2, 9, 2)},
	};
	for (const Case& c : cases)
	{
		cooldowns().EndCoolDownByID(9111);
		setWallTime(static_cast<double>(c.start));
		EXPECT_TRUE(cooldowns().AddCoolDownInfo(9111, c.kind, c.length).first);
		setWallTime(static_cast<double>(c.last_moment));
		EXPECT_TRUE(cooldowns().GetCoolDownInfoByID(9111));
		EXPECT_FALSE(cooldowns().AddCoolDownInfo(9111, c.kind, c.length).first);
		setWallTime(static_cast<double>(c.last_moment + 1));
		EXPECT_FALSE(cooldowns().AddCoolDownInfo(9111, c.kind, c.length).first) << "dead, and not revived";
		EXPECT_FALSE(cooldowns().GetCoolDownInfoByID(9111));
	}
}

TEST_F(TimesTest, OnlyCooldownsWithAStartOfTheirOwnOutliveTheirEnd)
{
	const std::int64_t monday = localTime(2026, 3, 2, 9);
	setWallTime(static_cast<double>(monday));
	cooldowns().AddCoolDownInfo(1, COOLDOWN_SEC, 60);
	cooldowns().AddCoolDownInfo(701, COOLDOWN_SEC, 60, monday);
	cooldowns().AddCoolDownInfo(composedCooldown(303, 6661), COOLDOWN_INFI);
	ASSERT_TRUE(saveChangedUnits());
	setWallTime(static_cast<double>(monday + 3600));
	ASSERT_TRUE(start());
	EXPECT_FALSE(cooldowns().getUnit(1));
	EXPECT_TRUE(cooldowns().GetCoolDownInfoByID(3036661));
	EXPECT_TRUE(cooldowns().GetHistoryCoolDownInfoByID(701, monday + 30));
	EXPECT_FALSE(cooldowns().GetCoolDownInfoByID(701));
}

TEST_F(TimesTest, AnActivityIsOpenInItsWindowsAndForItsVersions)
{
	const auto window = [](Value::Record start, Value::Record end)
	{ return Value(Value::Record{{"startTime", std::move(start)}, {"endTime", std::move(end)}}); };
	setWallTime(static_cast<double>(localTime(2026, 3, 2, 9, 59, 59)));
	EXPECT_TRUE(checkIsInTimeWindow(window({{"hour", 9}, {"min", 30}}, {{"hour", 9}})));
	EXPECT_FALSE(checkIsInTimeWindow(window({{"hour", 10}}, {{"hour", 21}})));
	EXPECT_FALSE(checkIsInTimeWindow(window({{"year", 2025}, {"hour", 0}}, {{"year", 2025}, {"hour", 23}})));
	EXPECT_FALSE(checkIsInTimeWindow(Value::Record{{"startTime", Value::Record()}}));
	EXPECT_TRUE(checkIsInDuration({2026, 3, 2}, {2026, 3, 3}));
	EXPECT_FALSE(checkIsInDuration({2026, 3, 1}, {2026, 3, 2}));

	const Value open = Value::List{window({{"hour", 20}}, {{"hour", 21}}), window({}, {})};
	LIMIT_ACTIVITY_MAP = Value::Record{
		{"1001", Value::Record{{"checkVersionStr", Value::Record{}}, {"openTime", open}}},
		{"1002",
			Value::Record{{"checkVersionStr", Value::Record{{"lowest", 999'000'000}}}, {"openTime", open}}},
		{"1003", Value::Record{{"openTime", open}}}};
	EXPECT_TRUE(checkActivityOpen(LIMIT_ACTIVITY_WEEKEND));
	EXPECT_FALSE(checkActivityOpen(LIMIT_ACTIVITY_DRAWGIFT));
	EXPECT_FALSE(checkActivityOpen(SPRING_FESTIVAL_ACTIVITY));
	LIMIT_ACTIVITY_MAP = {};
	EXPECT_FALSE(checkActivityOpen(LIMIT_ACTIVITY_WEEKEND));
}
