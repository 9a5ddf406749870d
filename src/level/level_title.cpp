#include "level/level_title.h"

#include "core/clock.h"
#include "player/client.h"
#include "player/player.h"
#include "rules/calendar.h"
#include "rules/define.h"
#include "runtime/text/level_names.h"
#include "runtime/text/texts.h"

namespace
{
// Monday 0 .. Sunday 6. A run keeps its day when it ends after midnight.
int dayOfEvent()
{
	const std::int64_t began = g_client.player ? g_client.player->mActMgr.runBeganAt() : wallSeconds();
	return (weekdayOf(began) - MONDAY + 7) % 7;
}
}

std::string levelTitle(int level)
{
	if (level == weekday_level)
		return text(1392) + std::to_string(dayOfEvent());
	return levelName(level >= first_festival_level ? level - first_festival_level + 1 : levelNumber(level));
}
