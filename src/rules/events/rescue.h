// The days of the rescue chain, and what passing a level does to them. The game applies that at once, the
// server when the operation arrives.
#pragma once

#include "rules/protocol/records.h"

constexpr std::int64_t MISSION_OPEN = 0; // `isDone`
constexpr std::int64_t MISSION_DONE = 1;
constexpr std::int64_t MISSION_CLAIMED = 2;
constexpr std::int64_t MISSION_FAILED = -1;
constexpr std::int64_t MISSION_RESTARTING = -2;

constexpr std::int64_t first_mission = 10001;
constexpr std::int64_t reMission = 10; // minutes from buying a second chance to its beginning

constexpr int dayOfMission(std::int64_t mission) // from 1
{
	return static_cast<int>(mission - first_mission + 1);
}
constexpr std::int64_t missionOfDay(int day)
{
	return first_mission + day - 1;
}

struct RescueMission;
const RescueMission* rescueMission(std::int64_t mission); // none for any other id
const RescueMission* rescueMissionAt(std::int64_t level); // none where no friend waits

// When the day begins. Its date may be too far ahead to be right: the clock ran ahead when it was noted, or
// is behind now. Then the day counts as begun, so that nobody waits for it. The record keeps the date, which
// counts again once a clock that is behind has been put right.
std::int64_t startOf(const MissionRecord& day, std::int64_t now);
bool isRunning(const MissionRecord& day, std::int64_t now); // by its dates alone, whether done or not
bool isMissed(const MissionRecord& day, std::int64_t now);
bool isUnsaved(const MissionRecord& day); // and no second chance waits to be opened
// Whether passing its level at this time saves the friend: until the day ends, also before it has begun. A
// second chance counts from when its wait is over, whether the player has looked since or not.
bool canBeSaved(const MissionRecord& day, std::int64_t time);

// A bought second chance waits for ten minutes, and then runs for a whole day from when the player is there
// to see it. While the clock is behind, the friend can be saved, but that day isn't begun: it might be over
// once the clock is right.
void beginSecondChance(MissionRecord& day, std::int64_t now);
bool doesSecondChanceWait(const MissionRecord& day, std::int64_t now);
bool canSecondChanceOpen(const MissionRecord& day, std::int64_t now);
void openSecondChance(MissionRecord& day, std::int64_t now);

// A level was passed with a star or more; the first only when it never was before. False: nothing changed.
bool openRescueChain(Records<MissionRecord>& missions, std::int64_t level, std::int64_t time);
bool passRescueDay(
	Records<MissionRecord>& missions, std::int64_t level, std::int64_t time, std::int64_t stars);
