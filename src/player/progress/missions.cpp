#include "player/progress/missions.h"

#include "core/clock.h"
#include "player/link/requests.h"
#include "rules/tables.h"
#include "runtime/text/texts.h"
#include "runtime/ui/tips.h"

missionMgr::missionMgr(PlayerAbstract& owner) : NetMultiUnit(owner, "mMissionMgr", SYS_MISSION)
{
	registerNotify("init", [this](const auto&) { UpdateToFile(); });
	registerNotify("RestartRescue", [](const auto&) { missionReCallBack(); });
	registerNotify("GetRewardRescue",
		[](const auto& reply)
		{
			if (reply.error != 0)
				showTip(389);
			missionCallback(reply.extra);
		});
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
	if (openRescueChain(units, level, time))
		UpdateToFile();
}

void missionMgr::RescueMissionComplete(std::int64_t level, std::int64_t time, std::int64_t stars)
{
	const RescueMission* mission = rescueMissionAt(level);
	const MissionRecord* day = mission ? getUnit(mission->id) : nullptr;
	const bool was_waiting = day && day->isDone < MISSION_DONE;
	if (passRescueDay(units, level, time, stars))
		UpdateToFile();
	if (was_waiting && day->isDone == MISSION_DONE)
		saved_at = level;
}

bool missionMgr::IsOffDate(std::int64_t mission) const
{
	const auto found = units.find(mission);
	return found == units.end() || isMissed(found->second, wallSeconds());
}

bool missionMgr::CheckRescueExist() const
{
	return units.contains(first_mission);
}

bool missionMgr::CheckRescueComplete() const
{
	if (!CheckRescueExist())
		return true;
	for (const RescueMission& day : RescueConf())
	{
		const auto mission = units.find(day.id);
		if (mission == units.end() || mission->second.isDone != MISSION_CLAIMED ||
			mission->second.isClaim != 1)
			return false;
	}
	return true;
}

bool missionMgr::RestartRescue(std::int64_t mission, std::function<void()> close)
{
	const MissionRecord* record = getUnit(mission);
	if (record && record->isDone == MISSION_RESTARTING) // it is paid, and only opened now: nobody waits
		return sendServer("RestartRescue", mission);
	return record && IsOffDate(mission) &&
		buyFromServer(*this, "RestartRescue", {mission}, {.close = std::move(close)});
}

bool missionMgr::GetRewardRescue(std::int64_t mission)
{
	const MissionRecord* record = getUnit(mission);
	return record && record->isDone == MISSION_DONE && askServer(*this, "GetRewardRescue", {mission});
}
