#include "rules/levels/merged_levels.h"

#include "rules/define.h"

#include <algorithm>

std::int64_t highestLevel(const Records<ReachedLevelRecord>& levels)
{
	const auto after = levels.upper_bound(MAX_MAPID);
	return after == levels.begin() ? MIN_MAPID : std::max<std::int64_t>(std::prev(after)->first, MIN_MAPID);
}

std::int64_t starsOnMap(const Records<ReachedLevelRecord>& levels)
{
	std::int64_t stars = 0;
	for (const auto& [level, record] : levels)
		if (level <= MAX_MAPID)
			stars += std::max<std::int64_t>(record.honorPve, 0);
	return stars;
}

bool takeOverLevels(BasicRecord& basic, Records<ReachedLevelRecord>& levels,
	const Records<ReachedLevelRecord>& guest, std::int64_t guest_highest)
{
	const std::int64_t present = basic.highestLevel();
	guest_highest = std::min<std::int64_t>(guest_highest, MAX_MAPID);
	if (present >= guest_highest)
		return false;
	for (std::int64_t level = present; level <= guest_highest; ++level)
	{
		ReachedLevelRecord record{.mapId = level};
		if (const auto known = guest.find(level); known != guest.end())
		{
			record.scorePve = known->second.scorePve;
			record.honorPve = known->second.honorPve;
			record.IsGetPve = known->second.IsGetPve;
		}
		else if (level < guest_highest)
		{
			record.scorePve = 1; // passed without stars
			record.honorPve = 0;
		}
		levels[level] = record;
	}
	basic.MaxMap += guest_highest - present;
	basic.StarCount = starsOnMap(levels);
	if (basic.RookieStep == 0 && guest_highest > MIN_MAPID)
		basic.RookieStep = MIN_MAPID;
	return true;
}
