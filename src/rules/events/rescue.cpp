#include "rules/events/rescue.h"

#include "rules/calendar.h"
#include "rules/tables.h"

#include <algorithm>

namespace
{
constexpr std::int64_t trigger_level = 1008;
constexpr std::int64_t one_minute = 60;
constexpr std::int64_t long_ago = 0; // for a day that has begun, whatever a wrong clock says

const RescueMission* findMission(std::int64_t RescueMission::* field, std::int64_t value)
{
	const auto found = std::ranges::find(RescueConf(), value, field);
	return found == RescueConf().end() ? nullptr : &*found;
}

// The longest that a player can have to wait for this day, if the clock was right when its date was noted, or
// an hour ahead at most. The first day has begun already when it is noted.
std::int64_t longestWait(const MissionRecord& day)
{
	if (day.isDone == MISSION_RESTARTING)
		return reMission * one_minute + clocks_may_differ;
	const std::int64_t days_before = dayOfMission(day.missionId) - 1;
	return days_before == 0 ? 0 : ONE_DAY_SEC * days_before + clocks_may_differ;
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
	return day.dateStart - now > longestWait(day) ? long_ago : day.dateStart;
}

bool isRunning(const MissionRecord& day, std::int64_t now)
{
	return startOf(day, now) < now && now < day.dateEnd;
}

bool isMissed(const MissionRecord& day, std::int64_t now)
{
	return day.dateEnd < now && isUnsaved(day);
}

// A day that has failed by a clock that ran ahead is open again once the clock is right.
bool isUnsaved(const MissionRecord& day)
{
	return day.isDone == MISSION_OPEN || day.isDone == MISSION_FAILED;
}

bool canBeSaved(const MissionRecord& day, std::int64_t time)
{
	return day.isDone == MISSION_RESTARTING ? time >= startOf(day, time)
											: isUnsaved(day) && time < day.dateEnd;
}

void beginSecondChance(MissionRecord& day, std::int64_t now)
{
	day.isDone = MISSION_RESTARTING;
	day.dateStart = now + reMission * one_minute;
	day.dateEnd = day.dateStart + ONE_DAY_SEC;
}

bool doesSecondChanceWait(const MissionRecord& day, std::int64_t now)
{
	return day.isDone == MISSION_RESTARTING && !canBeSaved(day, now);
}

bool canSecondChanceOpen(const MissionRecord& day, std::int64_t now)
{
	return day.isDone == MISSION_RESTARTING && day.dateStart <= now;
}

void openSecondChance(MissionRecord& day, std::int64_t now)
{
	day.isDone = MISSION_OPEN;
	day.dateStart = long_ago;
	day.dateEnd = std::max(day.dateEnd, now + ONE_DAY_SEC);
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
	{
		if (mission.isDone == MISSION_RESTARTING)
			mission.dateStart = long_ago; // else the reward might wait for the date of a wrong clock
		mission.isDone = MISSION_DONE;
	}
	return true;
}
