#include "player/storage/start.h"

#include "phone/analytics.h"
#include "phone/phone.h"
#include "player/link/account_slots.h"
#include "player/link/device_ids.h"
#include "player/link/server_data.h"
#include "player/player.h"
#include "player/storage/data_loop.h"
#include "player/storage/legacy_files.h"
#include "runtime/edition.h"
#include "runtime/text/formats.h"

#include <string>

void InitLogicMode()
{
	forgetDeviceIdChange();
	forgetServerDataRequests();
	LocalDB.Close();
	if (LocalDB.Connect())
		ImportLegacyData();
	const bool slots_are_known = loadAccountSlots();
	NewPlayer(LOGIN_TYPE_GUEST, g_client).only_in_memory = !slots_are_known;
	NewPlayer(LOGIN_TYPE_GUEST, g_LocalClient);
	GetLoaclAccountId(g_LocalClient);
	g_LocalClient.player->mPacketCache.onLoaded();
	g_LocalClient.player->mWeChatFriendMgr.onLoaded();
	LoadPlayerData(g_LocalClient);
}

void beginGame()
{
	if (g_client.IsInGame() || !g_client.player)
		return;
	g_client.GoToGame();
	loadWhatServerLeftOut();
	g_client.player->mPackageMgr.clearTempItem(); // the level that they were for has ended with the last game
	g_client.player->mKeptResult.book();
	const std::string version = getTotalDotNumberString(SERVER_VERSION);
	analyticsAccount(GetAnalyticsAccountDeviceID(), getStageWithMapId(GetBasicInfo().getFirstMaxMapID()));
	AnalyticsOnEvent("Version", {{"version", version}});
	if (const DeviceIdChange& change = GetUUIDErrorInfo(); change.changed)
		GetBasicInfo().SendUUIDChanges(change.old_id, change.new_id);
	if (DebugMode)
		cPushBindAlise(GetAnalyticsAccountDeviceID());
}

void closePlayerData()
{
	serverDataWillNotCome();
	if (g_client.IsInGame())
		g_client.player->mKeptResult.book(); // the next player's result would overwrite it
	saveChangedUnits();
	dropPlayerData();
}

void dropPlayerData()
{
	forgetServerDataRequests();
	LocalDB.Close();
	g_client = ClientRecord();
	g_LocalClient = ClientRecord();
}
