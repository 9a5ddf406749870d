#include "rules/cooldowns.h"

#include "core/clock.h"
#include "rules/calendar.h"
#include "rules/cooldown_ids.h"

#include <gtest/gtest.h>

TEST(CooldownsTest, WhatLastsADayEndsWhenAClockThatRanAheadIsSetRight)
{
	const std::int64_t today = localTime(2026, 3, 3, 9);
	const std::int64_t next_month = localTime(2026, 4, 2, 19);
	const struct
	{
		const char* what;
		int id, kind;
		std::int64_t length, began, asked_for, clock;
		bool ended;
	} cases[] = {
		{"the day's videos", COOL_EVENT_ADS_REWARD_DAILY, COOLDOWN_DAY, 1, next_month, today, today, true},
		{"a video of six hours", COOL_EVENT_ADS_STAMINA, COOLDOWN_SEC, 6 * 3600, next_month, today, today,
			true},
		{"noted by a clock that is an hour ahead", COOL_EVENT_ADS_REWARD_DAILY, COOLDOWN_DAY, 1, today + 3600,
			today, today, false},
		{"an operation of that evening comes late", COOL_EVENT_ADS_REWARD_DAILY, COOLDOWN_DAY, 1, next_month,
			next_month + 60, today, false},
		{"another device tells of last month", COOL_EVENT_ADS_REWARD_DAILY, COOLDOWN_DAY, 1, next_month,
			today, next_month, false},
		{"a month's membership", COOL_EVENT_BUY_VIP2, COOLDOWN_DAY, 30, next_month, today, today, false},
		{"an hour that was paid for", COOL_EVENT_STAMINA_BUY_INFINITE, COOLDOWN_SEC, 3600, next_month, today,
			today, false},
	};
	for (const auto& c : cases)
	{
		SCOPED_TRACE(c.what);
		setWallTime(static_cast<double>(c.clock));
		EXPECT_EQ(hasEnded(newCooldown(c.id, c.kind, c.length, c.began, c.began), c.asked_for), c.ended);
	}
}
