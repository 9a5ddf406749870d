#include "rules/events/activities.h"

#include "rules/calendar.h"
#include "rules/cooldown_ids.h"
#include "rules/cooldowns.h"
#include "rules/shop/items.h"

#include <algorithm>

void countBoosterUse(
	Records<CooldownRecord>& cooldowns, std::int64_t item, std::int64_t count, std::int64_t time)
{
	constexpr std::int64_t after_midnight = 1800; // the event's week ends on Monday at half past midnight
	const int weekday = weekdayOf(time);
	const int days_left = weekday == SUNDAY ? 1 : 9 - weekday;
	CooldownRecord week = newCooldown(COOL_ITEM_USE_NUM, COOLDOWN_DAY, days_left, 0, time);
	week.EndTime += after_midnight;
	runningCooldown(cooldowns, week).Flag1 += item == ENERGY_ITEM ? 2 * count : count;
}

void updatePVEMapInfo(ActivityRecord& best, const ActivityRecord& run)
{
	best.honorPve = std::max(best.honorPve, run.honorPve);
	switch (best.mapId)
	{
	case weekday_level:
		best.scorePve = std::max(best.scorePve, run.scorePve);
		best.record += run.record;
		break;
	case weekend_level: // ranked by what was collected
		best.scorePve += run.record;
		best.record += run.scorePve;
		break;
	default:
		best.record = run.record;
	}
}

bool isStagePassed(const Records<ActivityRecord>& records, std::int64_t stage)
{
	const auto found = records.find(stage);
	return found != records.end() && found->second.record == 1;
}

void closeFestivalStages(Records<ActivityRecord>& records, std::int64_t up_to)
{
	for (auto& [level, record] : records)
		if (level >= first_festival_level && level <= up_to)
			record.record = 0;
}

bool festivalStagePassed(Records<ActivityRecord>& records, std::int64_t stage, std::int64_t stars)
{
	if (stars > 0 || isStagePassed(records, stage))
		return true;
	closeFestivalStages(records, stage);
	return false;
}
