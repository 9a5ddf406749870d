#include "rules/energy.h"

#include "rules/cooldown_ids.h"
#include "rules/levels/level_results.h"

#include <gtest/gtest.h>

namespace
{
constexpr std::int64_t T = 1'770'000'000; // when the record was last put down

BasicRecord holding(std::int64_t stamina)
{
	BasicRecord record;
	record.Stamina = stamina;
	record.StaminaUpTime = T;
	return record;
}
}

TEST(EnergyTest, GrowsToTheCapAndShrinksWhenTheClockIsSetBack)
{
	struct Case
	{
		std::int64_t held, seconds_later, stamina, seconds_to_next;
	};
	const Case cases[] = {
		{20, 1000, 22, 440},
		{20, 5000, 30, 480},
		{20, 4 * 86400, 30, 480},
		{30, 5000, 30, 480},
		{33, 5000, 33, 480},
		{20, -100, 19, 100},
		{20, -1000, 17, 40},
		{1, -30 * 480, 0, 0},
		{20, -30 * 480 - 1, 20, 480}, // further than a full refill: the clock was wrong then, not now
		{20, -400 * 86400, 20, 480},
		{-15, -400 * 86400, 0, 480},
		{-86, 0, 0, 480},    // spent while the clock ran ahead: it grows from now on
		{-5, 0, 0, 6 * 480}, // but what another clock may count in an hour has to grow first
		{0, -3600, 0, 3600 + 480},
	};
	for (const Case& c : cases)
	{
		SCOPED_TRACE(testing::Message() << c.held << " after " << c.seconds_later);
		BasicRecord record = holding(c.held);
		const Energy energy = RefreshStamina(record, T + c.seconds_later);
		EXPECT_EQ(energy.stamina, c.stamina);
		EXPECT_EQ(energy.tick_base + STAMINA_RECV_TIME - (T + c.seconds_later), c.seconds_to_next);
	}
}

TEST(EnergyTest, SpendingAndGainingCountWhatHasGrown)
{
	struct Case
	{
		std::int64_t held, seconds_later, amount;
		bool force, done;
		std::int64_t then;
	};
	constexpr std::int64_t eight_points = 8 * STAMINA_RECV_TIME;
	const Case cases[] = {
		{20, 5000, -5, false, true, 25},
		{3, 0, -5, false, false, 3},
		{28, 0, 5, false, true, 30},
		{28, 0, 5, true, true, 33},
		{20, eight_points, 5, true, true, 33}, // not 30: what had grown is not lost
		{33, 0, 5, false, true, 33},
		{33, 0, -5, false, true, 28},
		{0, -3600, 30, false, true, 30}, // the clock was set back: what comes in is seen at once
		{20, -1000, 30, false, true, 30},
		{-86, 0, 5, false, true, 5},
	};
	for (const Case& c : cases)
	{
		SCOPED_TRACE(testing::Message() << c.held << " and " << c.amount);
		BasicRecord record = holding(c.held);
		EXPECT_EQ(changeStamina(record, c.amount, T + c.seconds_later, c.force), c.done);
		EXPECT_EQ(RefreshStamina(record, T + c.seconds_later).stamina, c.then);
	}
}

TEST(EnergyTest, FreeHoursAreProlongedUpToSixAndNeverShortened)
{
	struct Case
	{
		std::int64_t running, bought, then;
	};
	for (const Case& c : {Case{0, 10, 10}, {1, 2, 3}, {5, 3, 6}, {6, 1, 6}, {10, 1, 10}})
	{
		SCOPED_TRACE(testing::Message() << c.running << " and " << c.bought);
		Records<CooldownRecord> cooldowns;
		if (c.running > 0)
			addFreeHours(cooldowns, c.running, T);
		addFreeHours(cooldowns, c.bought, T);
		EXPECT_EQ(cooldowns.at(COOL_EVENT_STAMINA_BUY_INFINITE).EndTime, T + c.then * 3600);
	}
}
