#include "rules/cooldowns.h"

#include "rules/calendar.h"

#include <algorithm>

namespace
{
constexpr std::int64_t most_days = 100000; // more than a calendar of ours will ever see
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

bool hasEnded(const CooldownRecord& record, std::int64_t time)
{
	return record.Type != COOLDOWN_INFI && time > record.EndTime;
}

bool isRunning(const Records<CooldownRecord>& records, std::int64_t id, std::int64_t time)
{
	const auto found = records.find(id);
	return found != records.end() && !hasEnded(found->second, time);
}

std::int64_t composedCooldown(std::int64_t base, std::int64_t number)
{
	std::int64_t shift = 10;
	while (shift <= number)
		shift *= 10;
	return base * shift + number;
}
