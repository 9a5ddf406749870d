// The way into a run of the star battle or the monster road, from their screens and from a run's result.
#include "core/clock.h"
#include "player/client.h"
#include "player/link/link.h"
#include "player/link/requests.h"
#include "player/player.h"
#include "rules/events/weekly_events.h"
#include "runtime/screens/events.h"
#include "runtime/screens/level.h"
#include "runtime/state/map_table.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/tips.h"

namespace
{

void beginRun(int level, Popup& screen)
{
	gui27_Table.wayPoint = level;
	forgetChosenBoosters();
	startLevelFrom(screen, level);
}
}

void askForRun(int level, Popup& screen)
{
	if (!screen)
		return;
	if (!CheckNetConnected())
		return showTip(text_no_link);
	if (!isEventDay(level, wallSeconds()))
		return showTip(text_closed_today);
	actMgr& activities = g_client.player->mActMgr;
	if (activities.playsLeft(level) == 0)
		return showNoPlaysLeft(level, *screen.layer());
	aibattleCallback.set(screen, [level, &screen] { beginRun(level, screen); });
	const auto start = [&activities, level] { activities.PVEReadyGo(level); };
	if (activities.isStartPaid(level))
		start();
	else
		askServer("readyGo", start);
}
