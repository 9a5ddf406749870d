#include "rules/rescue.h"

#include "rules/calendar.h"
#include "rules/tables.h"

#include <algorithm>

namespace
{
constexpr std::int64_t trigger_level = 1008;
constexpr std::int64_t one_day = 86400;
}

bool openRescueChain(Records<MissionRecord>& missions, std::int64_t level, std::int64_t time)
{
	if (level != trigger_level)
		return false;
	for (const RescueMission& mission : RescueConf())
	{
		const std::int64_t start = midnightOf(time) + one_day * (mission.id - first_mission);
		missions.try_emplace(mission.id,
			MissionRecord{.missionId = mission.id, .dateStart = start, .dateEnd = start + one_day});
	}
	return true;
}

bool passRescueDay(
	Records<MissionRecord>& missions, std::int64_t level, std::int64_t time, std::int64_t stars)
{
	const auto day = std::ranges::find(RescueConf(), level, &RescueMission::target);
	if (day == RescueConf().end() || !missions.contains(first_mission) || !missions.contains(day->id))
		return false;
	MissionRecord& mission = missions.at(day->id);
	if (mission.isDone == MISSION_OPEN && time >= mission.dateEnd)
		mission.isDone = MISSION_FAILED;
	else if (mission.isDone == MISSION_OPEN && stars >= mission.flag1)
		mission.isDone = MISSION_DONE; // also ahead of its day
	return true;
}
