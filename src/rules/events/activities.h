// The events' levels, and what a run adds to their records: the star battle, which never ends, the monster
// road, and the three stages of the festival, which have to be passed in one go.
#pragma once

#include "rules/define.h"
#include "rules/protocol/records.h"

constexpr bool isFestivalStage(std::int64_t level)
{
	return level >= first_festival_level && level <= last_festival_level;
}

// Boosters used in the star battle fill its charge, which is kept for the week.
void countBoosterUse(
	Records<CooldownRecord>& cooldowns, std::int64_t item, std::int64_t count, std::int64_t time);

// `run` is a record of its own: stars, score, and what was collected.
void updatePVEMapInfo(ActivityRecord& best, const ActivityRecord& run);

bool isStagePassed(const Records<ActivityRecord>& records, std::int64_t stage); // in today's chain
void closeFestivalStages(Records<ActivityRecord>& records, std::int64_t up_to = last_festival_level);

// Whether the stage counts as passed after this run. A stage that is lost before it was passed in today's
// chain sends the player back to the first one.
bool festivalStagePassed(Records<ActivityRecord>& records, std::int64_t stage, std::int64_t stars);
