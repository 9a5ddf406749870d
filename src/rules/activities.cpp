#include "rules/activities.h"

#include <algorithm>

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

bool festivalStagePassed(Records<ActivityRecord>& records, std::int64_t stage, std::int64_t stars)
{
	const auto found = records.find(stage);
	if (stars > 0 || (found != records.end() && found->second.record == 1))
		return true;
	for (auto& [level, record] : records)
		if (level >= first_festival_level && level <= stage)
			record.record = 0;
	return false;
}
