#include "rules/events/weekly_events.h"

#include "rules/calendar.h"
#include "rules/cooldowns.h"
#include "rules/events/activities.h"
#include "rules/table_file.h"

namespace
{
constexpr int saturday = 7;
constexpr int days_a_week = 7;
constexpr std::int64_t counting_takes = 3600; // s
constexpr std::size_t phone_digits = 11;

Table<ActivityRewards> readRewards()
{
	Table<ActivityRewards> events;
	for (const TableRow& row : readTable("activity_rewards"))
	{
		ActivityRewards& event = events[row.value("level", 0)];
		const RewardTier tier{
			row.value("num", 0), {row.value("money", 0), row.value("gold", 0), row.items()}};
		const std::string earned_by = row.value("for", "");
		if (earned_by == "stars")
			event.stars.push_back(tier);
		else if (earned_by == "score")
			event.score.push_back(tier);
		else if (earned_by == "coins")
			event.coins.push_back(tier);
		else
			event.ranks.push_back(tier.reward);
	}
	return events;
}
}

bool isEventDay(std::int64_t level, std::int64_t time)
{
	const int day = weekdayOf(time);
	return level == weekday_level ? day != MONDAY : day == saturday || day == SUNDAY;
}

std::int64_t mondayOf(std::int64_t time, int weeks_later)
{
	const int days_gone = (weekdayOf(time) - MONDAY + days_a_week) % days_a_week;
	return midnightOf(time, weeks_later * days_a_week - days_gone);
}

bool isWeekBeingCounted(std::int64_t time)
{
	return time < mondayOf(time) + counting_takes;
}

bool giveDailyCharge(Records<CooldownRecord>& cooldowns, std::int64_t time)
{
	constexpr std::int64_t no_item = 0;
	if (!isEventDay(weekday_level, time) ||
		!beginCooldown(cooldowns, dailyCooldown(COOL_EVENT_ADDTIMES, time)))
		return false;
	countBoosterUse(cooldowns, no_item, 1, time);
	return true;
}

bool isPhoneNumber(std::string_view number)
{
	return number.size() == phone_digits && number.find_first_not_of("0123456789") == std::string_view::npos;
}

const ActivityRewards& Activity_Reward(std::int64_t level)
{
	static const Table<ActivityRewards> events = readRewards();
	static const ActivityRewards none;
	const ActivityRewards* event = rowOf(events, level);
	return event ? *event : none;
}
