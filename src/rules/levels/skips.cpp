#include "rules/levels/skips.h"

#include "rules/cooldown_ids.h"
#include "rules/cooldowns.h"
#include "rules/tables.h"

namespace
{
constexpr std::int64_t free_skips = 1;
constexpr std::int64_t gold_a_skip = 50;
constexpr std::int64_t small_pack = 3;
constexpr std::int64_t large_pack = 5;
}

bool isSkipped(const ReachedLevelRecord& record)
{
	return isPassed(record) && record.honorPve <= 0;
}

CooldownRecord& skipRecord(Records<CooldownRecord>& cooldowns, std::int64_t time)
{
	CooldownRecord first = permanentCooldown(COOL_JUMP_MAP, time);
	first.Flag1 = free_skips;
	return runningCooldown(cooldowns, first);
}

SkipAnswer skipHighestLevel(const PlayerBooks& books, std::int64_t time)
{
	CooldownRecord& skips = skipRecord(books.cooldowns, time);
	const std::int64_t level = books.basic.highestLevel();
	ReachedLevelRecord& record =
		books.levels.try_emplace(level, ReachedLevelRecord{.mapId = level}).first->second;
	if (record.IsGetPve == 1) // asked first: nobody buys skips that do not help him
		return SkipAnswer::passed_before;
	if (skips.Flag1 <= 0)
		return SkipAnswer::none_left;
	--skips.Flag1;
	record.scorePve = skipped_score;
	record.IsGetPve = 1;
	if (const GateRow* gate = MapLockConf(level); !gate)
		openNextLevel(books, level + 1, time, true);
	else if (gate->needLockTime)
		restartGateWait(books.cooldowns, level, time);
	giveKeyReward(books, level, time);
	return SkipAnswer::skipped;
}

std::optional<std::int64_t> priceOfSkips(std::int64_t count)
{
	if (count != small_pack && count != large_pack)
		return {};
	return count * gold_a_skip;
}
