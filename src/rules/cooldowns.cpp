#include "rules/cooldowns.h"

#include "core/clock.h"
#include "rules/calendar.h"
#include "rules/cooldown_ids.h"

#include <algorithm>
#include <array>

namespace
{
constexpr std::int64_t most_days = 100000; // more than a calendar of ours will ever see

// What a player owns for a while, however short it is. All other short records say that something is used up.
bool isOwned(const CooldownRecord& record)
{
	constexpr std::array owned{COOL_EVENT_INFINITE_STAMINA, COOL_EVENT_STAMINA_BUY_INFINITE,
		COOL_EVENT_BUY_VIP1, COOL_EVENT_BUY_VIP2, COOL_EVENT_FREE_VIP2};
	return std::ranges::count(owned, record.ID) > 0;
}

// It was noted while the clock ran ahead, and would use up each day until then. An operation that was queued at
// that time still finds its day.
bool isOfAWrongDay(const CooldownRecord& record, std::int64_t time)
{
	return record.OccurTime > std::max(time, wallSeconds()) + ONE_DAY_SEC &&
		record.EndTime <= std::max(midnightOf(record.OccurTime, 1), record.OccurTime + ONE_DAY_SEC) &&
		!isOwned(record);
}
}

CooldownRecord newCooldown(
	std::int64_t id, int kind, std::int64_t length, std::int64_t start, std::int64_t now)
{
	CooldownRecord record;
	record.ID = id;
	record.Type = kind;
	record.HistoryFlag = start != 0;
	record.OccurTime = start != 0 ? start : now;
	if (kind == COOLDOWN_DAY)
		record.EndTime = midnightOf(record.OccurTime, static_cast<int>(std::min(length, most_days)));
	else
		record.EndTime = kind == COOLDOWN_INFI ? -1 : record.OccurTime + length;
	return record;
}

CooldownRecord dailyCooldown(std::int64_t id, std::int64_t now)
{
	return newCooldown(id, COOLDOWN_DAY, 1, 0, now);
}

CooldownRecord permanentCooldown(std::int64_t id, std::int64_t now)
{
	return newCooldown(id, COOLDOWN_INFI, 0, 0, now);
}

bool hasEnded(const CooldownRecord& record, std::int64_t time)
{
	return record.Type != COOLDOWN_INFI && (time > record.EndTime || isOfAWrongDay(record, time));
}

bool isRunning(const Records<CooldownRecord>& records, std::int64_t id, std::int64_t time)
{
	const auto found = records.find(id);
	return found != records.end() && !hasEnded(found->second, time);
}

bool beginCooldown(Records<CooldownRecord>& records, const CooldownRecord& fresh)
{
	if (isRunning(records, fresh.ID, fresh.OccurTime))
		return false;
	records.insert_or_assign(fresh.ID, fresh);
	return true;
}

CooldownRecord& runningCooldown(Records<CooldownRecord>& records, const CooldownRecord& fresh)
{
	beginCooldown(records, fresh);
	return records.at(fresh.ID);
}

std::int64_t dayOfRecords(std::int64_t time)
{
	return midnightOf(time - 1);
}

std::int64_t composedCooldown(std::int64_t base, std::int64_t number)
{
	std::int64_t shift = 10;
	while (shift <= number)
		shift *= 10;
	return base * shift + number;
}
