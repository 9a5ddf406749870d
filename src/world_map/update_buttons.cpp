#include "world_map/update_buttons.h"

#include "player/client.h"
#include "player/link/link.h"
#include "player/player.h"
#include "rules/cooldown_ids.h"
#include "rules/updates.h"
#include "runtime/edition.h"
#include "runtime/screens/updates.h"
#include "runtime/state/map_table.h"
#include "runtime/state/updates.h"
#include "runtime/text/formats.h"
#include "world_map/edge.h"

#include <cstdlib>
#include <string>
#include <utility>

namespace
{
bool award_was_offered = false; // in this run

// As `installedAppVersion` counts: on Android an app's number is the server's with a 2 in front.
int newestAppVersion()
{
	const std::string digits = getNoDotString2(static_cast<int>(g_client.player->mAccMgr.ShowVersion));
	return std::atoi((TARGET_PLATFORM_ID == PLATFORM_ANDROID ? "2" + digits : digits).c_str());
}

// The server thanks only for an app that it has handed out itself.
bool serverKnowsThisApp()
{
	return NEW_SERVER_VERSION != 0 && installedAppVersion() <= appVersionOf(NEW_SERVER_VERSION);
}

bool wasUpdated()
{
	const CooldownRecord* recorded =
		g_client.player->mCooldownMgr.GetCoolDownInfoByID(COOL_EVENT_UPDATE_VERSION);
	return recorded && recorded->Flag1 < installedAppVersion();
}
}

bool isUpdateOffered()
{
	return g_currNetVersion > update_level::silent && g_currNetVersion < update_level::announced;
}

void refrshVersion()
{
	const bool is_offered = isUpdateOffered();
	showMapButton(MapButton::update, is_offered);
	letMapButtonCall(MapButton::update, is_offered);
}

void refrshVersionReward()
{
	if (CheckNetConnected() && NEW_SERVER_VERSION == SERVER_VERSION && GetBasicInfo().CheckCodeVersion())
		Login08_init(true);
}

void refreshAppNews()
{
	const bool newer_waits =
		checkUpdateData.warn > notice_mode::friendly && installedAppVersion() < newestAppVersion();
	showMapButton(MapButton::announcement, newer_waits && !wasUpdated());
	GetBasicInfo().recordUpdateVersion();
}

void thankForNewApp()
{
	if (wasUpdated() && serverKnowsThisApp() && !std::exchange(award_was_offered, true))
		showUpdatedAwardUI(update_award_mode, gui27_Table.gameLayer.get());
}

void loadUpdateButtons()
{
	award_was_offered = false;
}
