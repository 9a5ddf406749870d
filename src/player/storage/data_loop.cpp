#include "player/storage/data_loop.h"

#include "core/clock.h"
#include "core/log.h"
#include "core/steps.h"
#include "core/write_ahead_log.h"
#include "player/link/account_origins.h"
#include "player/link/account_slots.h"
#include "player/link/connection.h"
#include "player/link/link.h"
#include "player/link/reconnect.h"
#include "player/link/requests.h"
#include "player/link/server_clock.h"
#include "player/link/server_data.h"
#include "player/player.h"
#include "player/storage/flush_errors.h"

#include <array>
#include <initializer_list>
#include <string>
#include <vector>

namespace
{
constexpr double data_loop_period = 0.5; // s
constexpr double disk_look_period = 0.1;
constexpr double link_period = 1;
constexpr double server_time_period = 60;
constexpr double error_report_period = 10;

Lifetime data_loop;
bool saving_fails = false;
bool unreadable_is_news = false;
std::array<std::int64_t, 3> saved_purse = {};

void seedPlayer(ClientRecord& record)
{
	if (&record == &g_client)
	{
		const bool as_guest = record.GetLoginType() == LOGIN_TYPE_GUEST;
		const bool is_new_account = record.IsNewPlayer() && record.getAccountId() > 0;
		if ((as_guest || record.getAccountId() == 0) && !is_new_account)
			record.status.accountId = device_account;
		// A new account's login has put its own id into the slot, and there it stays.
		if (as_guest && !record.IsNewPlayer())
			SaveConfData(device_account);
	}
	record.rows_account = 0;
	PlayerAbstract& player = *record.player;
	player.mPacketCache.onRookieLogin();
	player.mWeChatFriendMgr.onRookieLogin();
	player.mAccMgr.onRookieLogin();
	player.mPlayerBase.onRookieLogin();
	player.mBasicInfo.onRookieLogin();
	player.mArmyMgr.onRookieLogin(player.mCardMgr.onRookieLogin());
	player.mMissionMgr.onRookieLogin();
	player.mMapMgr.onRookieLogin();
	player.mPackageMgr.onRookieLogin();
	player.mSocialMgr.onRookieLogin();
	player.mMailMgr.onRookieLogin();
	player.mCooldownMgr.onRookieLogin();
	player.mActMgr.onRookieLogin();
	for (NetAbstract* unit : player.units())
		unit->setFilled();
}

// Friends and mail are not among them: only the server tells those. The queue and the social profiles were
// loaded before.
std::vector<NetAbstract*> keptUnits(PlayerAbstract& player)
{
	return {&player.mAccMgr, &player.mCooldownMgr, &player.mPlayerBase, &player.mBasicInfo, &player.mCardMgr,
		&player.mArmyMgr, &player.mMissionMgr, &player.mMapMgr, &player.mPackageMgr, &player.mActMgr,
		&player.mItemMgr};
}

bool loadUnits(ClientRecord& record)
{
	for (NetAbstract* unit : keptUnits(*record.player))
		if (!unit->onLoaded())
			return false;
	record.rows_account = record.getAccountId();
	return true;
}

// Before the game is entered, a login still finds out whose data this is.
bool loginDecides()
{
	const NetStatus state = g_client.GetLoginStatus();
	return !g_client.IsInGame() && state != NET_NONE && state != NET_OK && !guestIsJoining();
}

// What the next pass has to write. The player's count of operations and the queue that ends with it are
// always written together; when the data has moved to another account, all of it goes along.
std::vector<NetAbstract*> unitsToSave()
{
	PlayerAbstract& player = *g_client.player;
	const bool moved = g_client.getAccountId() != g_client.rows_account;
	const auto changed = [moved](const NetAbstract& unit)
	{ return moved || g_client.dirtyFlag.contains(unit.ObjString); };
	const bool pair_changed = changed(player.mBasicInfo) || changed(player.mPacketCache);
	const bool pair_is_here = player.mBasicInfo.isFilled() && player.mPacketCache.isFilled();

	std::vector<NetAbstract*> result;
	if (pair_changed && pair_is_here)
		result = {&player.mBasicInfo, &player.mPacketCache};
	for (NetAbstract* unit : player.units())
		if (unit != &player.mBasicInfo && unit != &player.mPacketCache && unit->isFilled() && changed(*unit))
			result.push_back(unit);
	return result;
}

// What the device has played without an account belongs to the first one that takes it over.
bool dropDeviceRows()
{
	if (g_client.rows_account != device_account || g_client.getAccountId() == device_account)
		return true;
	for (const NetAbstract* unit : g_client.player->units())
		if (!LocalDB.Exec("DELETE FROM " + tableOf(static_cast<int>(unit->ObjType)) +
				" WHERE ID = " + std::to_string(device_account) + ";"))
			return false;
	return true;
}

bool writeUnits(const std::vector<NetAbstract*>& units)
{
	for (NetAbstract* unit : units)
	{
		const Saved saved = unit->SaveTofile(g_client.getAccountId());
		const bool one_of_pair = unit->ObjType == SYS_BASIC || unit->ObjType == SYS_CACHE_PACKET;
		if (saved == Saved::no || (saved == Saved::cannot_be_packed && one_of_pair))
			return false;
	}
	return dropDeviceRows() && (!slotsWaitForData() || writeAccountSlots());
}

// Every purchase changes one of these three numbers.
void syncWhatWasPaidFor()
{
	const BasicRecord& basic = g_client.player->mBasicInfo.unit;
	const std::array purse = {basic.Gold, basic.Money, basic.PayCount};
	if (std::exchange(saved_purse, purse) != purse)
		LocalDB.log().sync();
}

// `syncing` is none until the save has been made.
void followToDisk(const Lifetime& owner, std::optional<DiskJob> syncing, std::function<void()> stored)
{
	if ((!syncing || syncing->hasFailed()) && saveChangedUnits())
		syncing = LocalDB.log().sync();
	const bool is_safe = syncing && syncing->isDone() && syncing->wait();
	if (is_safe)
		after(0, owner, std::move(stored));
	else
		after(disk_look_period, owner, [&owner, syncing, stored] { followToDisk(owner, syncing, stored); });
}
}

StoredValue::Outcome savedDataOf(std::int64_t account_id)
{
	std::vector<DatabaseRow> rows;
	if (!LocalDB.SynQuery("SELECT ID FROM SYS_1 WHERE ID = " + std::to_string(account_id) + ";", rows))
		return StoredValue::failed;
	return rows.empty() ? StoredValue::no_row : StoredValue::found;
}

bool LoadPlayerData(ClientRecord& record)
{
	// A login has named the account itself; the guest's slot may already be free for somebody else.
	const bool login_named_it = &record == &g_client && loginDecides();
	if (!record.IsNewPlayer() && !login_named_it)
		GetLoaclAccountId(record);
	StoredValue::Outcome stored = StoredValue::no_row;
	if (record.getAccountId() != 0 && !record.only_in_memory)
		stored = savedDataOf(record.getAccountId());
	if (stored == StoredValue::no_row)
	{
		seedPlayer(record);
		return true;
	}
	if (stored == StoredValue::found && loadUnits(record))
		return true;
	record.only_in_memory = true;
	return false;
}

bool loadLocalPlayer()
{
	GetLoaclAccountId(g_client);
	return loadPresentPlayer();
}

bool loadPresentPlayer()
{
	if (!g_client.only_in_memory && g_client.player->mPacketCache.onLoaded())
	{
		g_client.player->mWeChatFriendMgr.onLoaded();
		if (LoadPlayerData(g_client))
		{
			if (g_client.status.playerId == 0) // no login of this run has told it
				g_client.status.playerId = g_client.player->mPlayerBase.GetPlayerId();
			return true;
		}
	}
	force_print("Load Local Data Error!!! What is stored stays as it is.");
	unreadable_is_news = true;
	g_client.only_in_memory = true;
	g_client.status.NewFlag = 1;
	g_client.status.accountId = 0;
	CreatePlayerData(g_client);
	LoadPlayerData(g_client);
	return false;
}

bool takeNewsOfUnreadableData()
{
	return std::exchange(unreadable_is_news, false) && g_client.only_in_memory;
}

void loadWhatServerLeftOut(bool device_is_unreadable)
{
	if (device_is_unreadable && LocalDB.heal(g_client.getAccountId()))
		addRescuedSlots();
	PlayerAbstract& player = *g_client.player;
	std::vector<NetAbstract*> units = keptUnits(player);
	units.insert(units.begin(), {&player.mPacketCache, &player.mWeChatFriendMgr});
	for (NetAbstract* unit : units)
		if (!unit->isFilled() && !unit->onLoaded() && device_is_unreadable)
			unit->setFilled();
	if (player.mCardMgr.isFilled() && player.mCardMgr.units.empty())
		player.mArmyMgr.onRookieLogin(player.mCardMgr.onRookieLogin());
}

void startDataLoop()
{
	data_loop.renew();
	saving_fails = false;
	LocalDB.log().startCheckpoint();
	every(data_loop_period, data_loop, NetDataLoop);
	every(link_period, data_loop, keepLinkAlive);
	every(server_time_period, data_loop, OnCheckServerTime);
	every(error_report_period, data_loop, [] { LocalDB.ErrorSendCache(); });
	forgetFlushErrors();
	every(error_report_period, data_loop, sendFlushErrors);
}

void NetDataLoop()
{
	if (!g_client.player)
		return;
	g_client.player->mPacketCache.sendPartPacket();
	const bool saved = saveChangedUnits();
	g_client.player->mKeptResult.dropWhenSafe(saved);
	if ((saving_fails || g_client.only_in_memory) && g_client.IsInGame())
		showSavingFails();
	checkLoginTime();
	breakSilentLink();
	watchRequests();
	LocalDB.log().checkpointWhenDue(); // last: it has until the next pass
}

bool saveChangedUnits()
{
	if (!g_client.player || g_client.getAccountId() == 0 || g_client.only_in_memory || loginDecides() ||
		resetIsOpen())
		return false;
	const std::vector<NetAbstract*> units = unitsToSave();
	if (units.empty())
		return true;
	if (!writeAccountOrigins() || !LocalDB.inTransaction([&units] { return writeUnits(units); }))
	{
		if (!std::exchange(saving_fails, true))
			force_print("The player's data cannot be written; it is tried again and again.");
		return false;
	}
	saving_fails = false;
	syncWhatWasPaidFor();
	for (const NetAbstract* unit : units)
		g_client.dirtyFlag.erase(unit->ObjString);
	g_client.rows_account = g_client.getAccountId();
	return true;
}

void whenSafelyStored(const Lifetime& owner, std::function<void()> stored)
{
	followToDisk(owner, std::nullopt, std::move(stored));
}

void SaveAllData()
{
	if (!g_client.player)
		return;
	for (NetAbstract* unit : keptUnits(*g_client.player))
		unit->UpdateToFile();
}
