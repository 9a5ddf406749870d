// The levels of the activities, and what a run adds to their records: the weekday activity, which never ends,
// the weekend's, and the three stages of the festival, which have to be passed in one go.
#pragma once

#include "rules/records.h"

constexpr int WEEKDAY_ACTIVITY = 10001;
constexpr int WEEKEND_ACTIVITY = 10002;
constexpr int FESTIVAL_FIRST = 10003;
constexpr int FESTIVAL_LAST = 10005;

constexpr bool isFestivalStage(std::int64_t level)
{
	return level >= FESTIVAL_FIRST && level <= FESTIVAL_LAST;
}

// `run` is a record of its own: stars, score, and what was collected.
void updatePVEMapInfo(ActivityRecord& best, const ActivityRecord& run);

// Whether the stage counts as passed after this run. A stage that is lost before it was ever passed sends the
// player back to the first one.
bool festivalStagePassed(Records<ActivityRecord>& records, std::int64_t stage, std::int64_t stars);
