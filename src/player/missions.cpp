#include "player/missions.h"

#include "core/clock.h"
#include "rules/calendar.h"

#include <algorithm>
#include <array>

namespace
{
constexpr std::int64_t trigger_level = 1008;
constexpr std::int64_t first_mission = 10001;
constexpr std::array<std::int64_t, 7> target_levels = {1009, 1024, 1035, 1047,
													   1053, 1056, 1059}; // day by day
constexpr std::int64_t one_day = 86400;
}

missionMgr::missionMgr(PlayerAbstract& owner) : NetMultiUnit(owner, "mMissionMgr", SYS_MISSION)
{
	registerNotify("init", [this](const auto&) { UpdateToFile(); });
	registerNotify("RestartRescue");
	registerNotify("GetRewardRescue");
}

void missionMgr::AddMission(const MissionRecord& mission)
{
	if (getUnit(mission.missionId))
		return dlog("mission:", mission.missionId, "already exist");
	addUnit(mission);
	UpdateToFile();
}

void missionMgr::RescueMissionTrigger(std::int64_t level, std::int64_t time)
{
	if (level != trigger_level)
		return;
	const std::int64_t today = midnightOf(time);
	for (std::int64_t day = 0; day < static_cast<std::int64_t>(target_levels.size()); ++day)
		AddMission({.missionId = first_mission + day,
					.dateStart = today + one_day * day,
					.dateEnd = today + one_day * (day + 1)});
}

void missionMgr::RescueMissionComplete(std::int64_t level, std::int64_t time, std::int64_t stars)
{
	const auto target = std::find(target_levels.begin(), target_levels.end(), level);
	if (target == target_levels.end() || !CheckRescueExist())
		return;
	MissionRecord* mission = getUnit(first_mission + (target - target_levels.begin()));
	if (!mission)
		return;
	if (mission->isDone == MISSION_OPEN && time >= mission->dateEnd)
		mission->isDone = MISSION_FAILED;
	else if (mission->isDone == MISSION_OPEN && stars >= mission->flag1)
		mission->isDone = MISSION_DONE; // also ahead of its day
	UpdateToFile();
}

bool missionMgr::IsOffDate(std::int64_t mission) const
{
	const auto found = units.find(mission);
	if (found == units.end())
		return true;
	const std::int64_t state = found->second.isDone;
	return found->second.dateEnd < wallSeconds() && state < MISSION_DONE && state != MISSION_RESTARTING;
}

bool missionMgr::CheckRescueExist() const
{
	return units.contains(first_mission);
}

bool missionMgr::CheckRescueComplete() const
{
	if (!CheckRescueExist())
		return true;
	for (std::size_t day = 0; day < target_levels.size(); ++day)
	{
		const auto mission = units.find(first_mission + static_cast<std::int64_t>(day));
		if (mission == units.end() || mission->second.isDone != MISSION_CLAIMED ||
			mission->second.isClaim != 1)
			return false;
	}
	return true;
}

bool missionMgr::RestartRescue(std::int64_t mission)
{
	const MissionRecord* record = getUnit(mission);
	return record && (IsOffDate(mission) || record->isDone == MISSION_RESTARTING) &&
		   sendServer("RestartRescue", mission);
}

bool missionMgr::GetRewardRescue(std::int64_t mission)
{
	const MissionRecord* record = getUnit(mission);
	return record && record->isDone == MISSION_DONE && sendServer("GetRewardRescue", mission);
}
