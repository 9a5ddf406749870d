#include "rules/events/rescue.h"

#include "rules/calendar.h"
#include "rules/tables.h"

#include <algorithm>

namespace
{
constexpr std::int64_t trigger_level = 1008;
constexpr std::int64_t one_minute = 60;

const RescueMission* findMission(std::int64_t RescueMission::* field, std::int64_t value)
{
	const auto found = std::ranges::find(RescueConf(), value, field);
	return found == RescueConf().end() ? nullptr : &*found;
}

void beginAt(MissionRecord& day, std::int64_t state, std::int64_t start)
{
	day.isDone = state;
	day.dateStart = start;
	day.dateEnd = start + ONE_DAY_SEC;
}

// Until its day begins, if it was noted by a clock that is ahead by an hour at most.
std::int64_t longestWait(const MissionRecord& day)
{
	return day.isDone == MISSION_RESTARTING
		? reMission * one_minute + clocks_may_differ
		: ONE_DAY_SEC * (dayOfMission(day.missionId) - 1) + clocks_may_differ;
}
}

const RescueMission* rescueMission(std::int64_t mission)
{
	return findMission(&RescueMission::id, mission);
}

const RescueMission* rescueMissionAt(std::int64_t level)
{
	return findMission(&RescueMission::target, level);
}

std::int64_t startOf(const MissionRecord& day, std::int64_t now)
{
	return day.dateStart - now > longestWait(day) ? 0 : day.dateStart;
}

bool isRunning(const MissionRecord& day, std::int64_t now)
{
	return startOf(day, now) < now && now < day.dateEnd;
}

bool isMissed(const MissionRecord& day, std::int64_t now)
{
	return day.dateEnd < now && day.isDone < MISSION_DONE && day.isDone != MISSION_RESTARTING;
}

bool canBeSaved(const MissionRecord& day, std::int64_t time)
{
	return day.isDone == MISSION_RESTARTING ? time >= startOf(day, time)
											: day.isDone == MISSION_OPEN && time < day.dateEnd;
}

void beginSecondChance(MissionRecord& day, std::int64_t now)
{
	beginAt(day, MISSION_RESTARTING, now + reMission * one_minute);
}

void openSecondChance(MissionRecord& day, std::int64_t now)
{
	const std::int64_t end = day.dateEnd; // further ahead, if the clock stands behind for a while
	beginAt(day, MISSION_OPEN, now - 1);  // it runs already when the answer comes
	day.dateEnd = std::max(day.dateEnd, end);
}

bool openRescueChain(Records<MissionRecord>& missions, std::int64_t level, std::int64_t time)
{
	if (level != trigger_level)
		return false;
	for (const RescueMission& mission : RescueConf())
	{
		const std::int64_t start = midnightOf(time) + ONE_DAY_SEC * (mission.id - first_mission);
		missions.try_emplace(mission.id,
			MissionRecord{.missionId = mission.id, .dateStart = start, .dateEnd = start + ONE_DAY_SEC});
	}
	return true;
}

bool passRescueDay(
	Records<MissionRecord>& missions, std::int64_t level, std::int64_t time, std::int64_t stars)
{
	const RescueMission* day = rescueMissionAt(level);
	if (!day || !missions.contains(first_mission) || !missions.contains(day->id))
		return false;
	MissionRecord& mission = missions.at(day->id);
	if (mission.isDone == MISSION_OPEN && time >= mission.dateEnd)
		mission.isDone = MISSION_FAILED;
	else if (canBeSaved(mission, time) && stars >= mission.flag1)
		mission.isDone = MISSION_DONE;
	return true;
}
