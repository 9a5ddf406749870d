// What is open now: festival skins and the activities whose dates the server hands out. All times are the
// device's, by its own calendar. Also the notices that call back a player who stays away.
#pragma once

#include "core/value.h"

#include <cstdint>

struct Date
{
	int year, month, day;
};
bool checkIsInDuration(Date start, Date end); // from one midnight to the other, both included
bool isMoonFestival();                        // the star battle has other looks then

// {startTime: {...}, endTime: {...}}, each with any of year, month, day, hour, min, sec. What is left out of
// the date reads as today, so {hour: 9} to {hour: 21} is every day from nine to one second before ten.
bool checkIsInTimeWindow(const Value& window);

// The activities by their ids, as the server's configuration has them; none until one has arrived.
extern Value LIMIT_ACTIVITY_MAP;
constexpr int LIMIT_ACTIVITY_WEEKEND = 1001;
constexpr int LIMIT_ACTIVITY_DRAWGIFT = 1002;
constexpr int SPRING_FESTIVAL_ACTIVITY = 1003;

bool acceptsVersion(const Value& rule, std::int64_t version); // {lowest, highest}; either may be missing
bool checkActivityOpen(int activity);

void refresh3DayOffline(); // three days from now at 19:08, by universal time
void refresh7DayOffline();
