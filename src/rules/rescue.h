// What passing a level does to the rescue chain. The game books it at once, its server when it hears of it.
#pragma once

#include "rules/records.h"

constexpr std::int64_t MISSION_OPEN = 0; // `isDone`
constexpr std::int64_t MISSION_DONE = 1;
constexpr std::int64_t MISSION_CLAIMED = 2;
constexpr std::int64_t MISSION_FAILED = -1;
constexpr std::int64_t MISSION_RESTARTING = -2;

constexpr std::int64_t first_mission = 10001;

// A level was passed with a star or more; the first only when it never was before. False: nothing changed.
bool openRescueChain(Records<MissionRecord>& missions, std::int64_t level, std::int64_t time);
bool passRescueDay(
	Records<MissionRecord>& missions, std::int64_t level, std::int64_t time, std::int64_t stars);
