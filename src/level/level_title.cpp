#include "level/level_title.h"

#include "core/clock.h"
#include "rules/define.h"
#include "runtime/text/texts.h"

#include <ctime>

namespace
{
int dayOfEvent() // Monday 0 .. Sunday 6
{
	const std::time_t now = wallSeconds();
	std::tm day = {};
	localtime_r(&now, &day);
	return (day.tm_wday + 6) % 7;
}
}

std::string levelTitle(int level)
{
	if (level == weekday_level)
		return text(1392) + std::to_string(dayOfEvent());
	const int number = level >= first_festival_level ? level - first_festival_level + 1 : level % 1000;
	return text(14) + std::to_string(number) + text(111);
}
