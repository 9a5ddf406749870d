// The ways from the map to the two weekly events: the entrance behind the map's button, and the tip that
// introduces each of them once.
#include "core/clock.h"
#include "engine/scene/widgets.h"
#include "engine/settings.h"
#include "events/weekly.h"
#include "events/weekly_screen.h"
#include "phone/web.h"
#include "player/client.h"
#include "player/link/link.h"
#include "player/news/server_config.h"
#include "player/news/time_windows.h"
#include "player/player.h"
#include "rules/events/weekly_events.h"
#include "runtime/names.h"
#include "runtime/player.h"
#include "runtime/screens/events.h"
#include "runtime/screens/updates.h"
#include "runtime/state/map_table.h"
#include "runtime/state/updates.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/following.h"
#include "runtime/ui/tips.h"

namespace
{

struct Entry
{
	std::string member;
	int level;
	int opens_at;
	const char* emblem;
	const char* closed_emblem;
};
const Entry star_battle{"star_battle", weekday_level, star_battle_opens_at, "XCUI07_156", "XCUI07_168"};
const Entry monster_road{"monster_road", weekend_level, monster_road_opens_at, "XCUI07_155", "XCUI07_169"};

Popup entrance;
Popup intro_tip;

// --- The entrance.

void showEntry(const Entry& entry, bool has_plays)
{
	const bool is_reached = getFirstMaxMapID() >= entry.opens_at;
	entrance.enable(entry.member + "/button", is_reached);
	entrance.setPicture(entry.member + "/emblem", is_reached ? entry.emblem : entry.closed_emblem);
	entrance.show(entry.member + "/locked", !is_reached);
	entrance.show(entry.member + "/dot", is_reached && isEventDay(entry.level, wallSeconds()) && has_plays);
}

void showEntries()
{
	const bool had_free_plays = g_client.player->mCooldownMgr.GetCoolDownInfoByID(COOL_STARWAR_FREETIME);
	showEntry(star_battle, activities().playsLeft(weekday_level) > 0 || !had_free_plays);
	showEntry(monster_road, activities().playsLeft(weekend_level) > 0);
}

// The server has named the icon: only what lies among the downloads is read.
void showUpdateEntry()
{
	const std::filesystem::path& icon = checkUpdateData.fullpathIcon;
	const bool is_shown = checkUpdateData.warn != notice_mode::none && !icon.empty();
	entrance.show("update", is_shown);
	if (is_shown && icon == downloadedPicture(icon.filename().string()))
		entrance.member<Sprite>("update_icon")->setFile(icon);
}

void showActivityEntrance(Node* parent)
{
	entrance.open("Gui27.65", {.parent = parent});
	if (!entrance)
		return;
	entrance->play("Timeline1");
	showEntries();
	followData(entrance, showEntries);
	showUpdateEntry();
}

void enterStarBattle()
{
	if (!CheckNetConnected())
		return showTip(text_no_link);
	gui31_init(nullptr, true);
	entrance.close();
}

// A limited event is played on the monster road, and so it is told of there.
void tellOfLimitedEvent()
{
	ActivityListCallback();
	if (checkActivityOpen(LIMIT_ACTIVITY_WEEKEND) && showVersionOpen)
		showLimitActivityReady();
	if (!showLimitRank || !monsterRoadScreen())
		return;
	getGlobleMapRankLimitActivityCallback.set(monsterRoadScreen(), showLimitActivityRank);
	g_client.player->mSocialMgr.getGlobleMapRankLimitActivity(limitActivityID);
}

void enterMonsterRoad()
{
	entrance.close();
	gui32_init(nullptr, true);
	tellOfLimitedEvent();
}

// --- The tips.

void introduceOnce(int level, const char* shown_key, const char* layout)
{
	if (getFirstMaxMapID() != level || settingBool(shown_key))
		return;
	setSetting(shown_key, true);
	saveSettings();
	intro_tip.open(layout, {.parent = gui27_Table.gameLayer.get()});
}

void closeIntroTip()
{
	intro_tip.close();
}

void followWeekendTip()
{
	closeIntroTip();
	gui32_init(nullptr, true);
}
}

void openEventsFromMap()
{
	showActivityEntrance(gui27_Table.gameLayer.get());
	if (getFirstMaxMapID() >= monster_road_opens_at && !hasSeenLastWeeksResultToday())
		refreshLWAR();
}

void introduceWeeklyEvents()
{
	introduceOnce(star_battle_opens_at, "hasShowSWTip", "Gui31.9");
	introduceOnce(monster_road_opens_at, "hasShowWAOTip", "Gui32.9");
}

void loadEventEntrance()
{
	declareVar("MenuCloset27_65", [] { entrance.close(); });
	declareVar("XCmenuhomepageSelector27_153", enterStarBattle);
	declareVar("XCmenuhomepageSelector27_155", enterMonsterRoad);
	declareVar("XCmenuhomepageSelector27_651", [] { checkUpdateAndShowTip(); });
	for (const char* handler : {"XCmenu31_19", "XCmenu31_20", "XCMenu32_15"})
		declareVar(handler, closeIntroTip);
	declareVar("XCMenu32_16", followWeekendTip);
}
