#include "level/level_title.h"

#include "core/clock.h"
#include "rules/calendar.h"
#include "rules/define.h"
#include "runtime/text/level_names.h"
#include "runtime/text/texts.h"

namespace
{
int dayOfEvent() // Monday 0 .. Sunday 6
{
	return (weekdayOf(wallSeconds()) - MONDAY + 7) % 7;
}
}

std::string levelTitle(int level)
{
	if (level == weekday_level)
		return text(1392) + std::to_string(dayOfEvent());
	return levelName(level >= first_festival_level ? level - first_festival_level + 1 : levelNumber(level));
}
