// The days of the rescue chain: their rewards, and a second chance for one that was missed.
#include "rules/events/rescue.h"
#include "core/clock.h"
#include "rules/protocol/result_codes.h"
#include "rules/tables.h"
#include "server/operations/tables.h"

#include <algorithm>

namespace
{
MissionRecord* dayOf(PlayerData& player, const RescueMission* mission)
{
	return mission && player.missions.contains(mission->id) ? &player.missions.at(mission->id) : nullptr;
}

// Argument: the mission. One that is done ahead waits for its day.
OperationResult claim(PlayerData& player, const Arguments& arguments)
{
	const RescueMission* mission = rescueMission(wholeAt(arguments, 0));
	MissionRecord* day = dayOf(player, mission);
	if (!day || day->isDone != MISSION_DONE || wallSeconds() < startOf(*day, wallSeconds()))
		return {ERROR_INDEX};
	day->isDone = MISSION_CLAIMED;
	day->isClaim = 1;
	giveReward(player.basic, player.items, mission->reward, wallSeconds());
	return {.extra = Value::Record{{"missionId", mission->id}}};
}

bool hasSecondChanceWaiting(const PlayerData& player, std::int64_t now)
{
	return std::ranges::any_of(
		player.missions, [now](const auto& entry) { return doesSecondChanceWait(entry.second, now); });
}

// Argument: the mission. It is asked for twice: to buy the second chance,
// and to open it once its wait is over.
OperationResult restart(PlayerData& player, const Arguments& arguments)
{
	const std::int64_t now = wallSeconds();
	const RescueMission* mission = rescueMission(wholeAt(arguments, 0));
	MissionRecord* day = dayOf(player, mission);
	if (day && canSecondChanceOpen(*day, now))
	{
		openSecondChance(*day, now);
		return {};
	}
	if (!day || !isMissed(*day, now) || hasSecondChanceWaiting(player, now))
		return {ERROR_INDEX};
	if (!payGold(player, mission->price))
		return {NOT_ENOUGH_GOLD};
	beginSecondChance(*day, now);
	return {};
}

constexpr KnownOperation table[] = {
	{SYS_MISSION, "GetRewardRescue", claim},
	{SYS_MISSION, "RestartRescue", restart},
};
}

OperationTable rescueOperations()
{
	return table;
}
