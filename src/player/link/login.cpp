#include "player/link/login.h"

#include "core/clock.h"
#include "core/log.h"
#include "core/steps.h"
#include "engine/settings.h"
#include "phone/link.h"
#include "player/link/account_origins.h"
#include "player/link/account_slots.h"
#include "player/link/connection.h"
#include "player/link/device_ids.h"
#include "player/link/link.h"
#include "player/link/messages.h"
#include "player/link/reconnect.h"
#include "player/link/server_clock.h"
#include "player/link/server_data.h"
#include "player/link/social_identity.h"
#include "player/player.h"
#include "player/storage/data_loop.h"
#include "rules/protocol/login_check.h"
#include "rules/protocol/login_record.h"
#include "rules/protocol/result_codes.h"
#include "runtime/edition.h"
#include "runtime/screens/account.h"
#include "runtime/text/texts.h"
#include "runtime/ui/scenes.h"
#include "runtime/ui/tips.h"

namespace
{
constexpr int google_play = 3; // as which kind of phone the game reports itself
constexpr int busy_world = -5; // the world's answer when it has too much to do
constexpr int busy_pause = 15; // so many reconnects, one a second, are left out then

std::function<bool()> prepare_home;
bool told_of_wrong_word = false;

enum LoadingStep // what the wait screen says
{
	account_asked = 2,
	data_asked = 3,
	login_complete = 4,
	local_data = 5,
	local_game = 7
};

void showStep(LoadingStep step)
{
	if (!g_client.IsInGame())
		SetLoadingDetail(step);
}

std::int64_t bindOfSlot()
{
	const AccountSlot* slot = socialSlot(g_client.GetLoginType());
	return slot ? slot->weChatBind : WECHAT_BIND_NOT_SAMEACCOUNT1;
}

void SynchronizeServerData(bool need_full)
{
	showStep(data_asked);
	requestPlayerData(need_full);
}

// What the device cannot read must not stay in the way of what the server has.
void fetchLostData()
{
	g_client.player->ResetData(ResetReason::server_wants_it);
	SynchronizeServerData(false); // the reset has brought all of it by then
}

// What the device has played before it had an account goes to the new one. While it is read, the player's ids
// name the device's rows.
bool loadDeviceData()
{
	ClientStatus& status = g_client.status;
	const std::int64_t account = std::exchange(status.accountId, device_account);
	const std::int64_t named = std::exchange(status.namedRowsId, device_account);
	const bool loaded = g_client.player->mPacketCache.onLoaded() && GoToLocalDataMode();
	status.accountId = account;
	status.namedRowsId = named;
	return loaded;
}

void checkNewAccount()
{
	if (g_client.only_in_memory)
		fetchLostData();
	else if (!g_client.status.bLocalLoadByGuest)
		SynchronizeServerData(true);
	else if (loadDeviceData())
		SynchronizeServerData(false);
	else
		fetchLostData();
	SaveAllData();
	g_client.SetStatus(NET_OK);
	saveChangedUnits(); // before the server hears of it: from then on the account is not new any more
}

// The slot of a social identity is removed when the account plays elsewhere. A new one counts as complete
// only once all the data has been here.
bool comesFromAnotherDevice()
{
	const AccountSlot* slot = socialSlot(g_client.GetLoginType());
	return slot && !slot->loadPlayerFinsih && !g_client.IsNewPlayer();
}

// A player who has played on without a link may turn out to have an account with a history: he gets that one.
void checkDuringPlay()
{
	if (accountWaitsForLevel())
		return;
	if (g_client.playsForAnotherAccount())
		g_client.player->ResetData(ResetReason::server_is_ahead);
	askForWishedReset();
	SynchronizeServerData(false);
}

// While operations wait in the queue, the device's data counts. Else the server's is written over it, and what the
// server does not keep stays. False when the device's data cannot be read: the server was not asked yet.
bool goOnWithStoredData()
{
	packetCacheMgr& queue = g_client.player->mPacketCache;
	if (g_client.only_in_memory || !queue.onLoaded())
		return false;
	if (queue.allPacketCount() > 0 && !comesFromAnotherDevice())
	{
		if (!GoToLocalDataMode())
			return false;
		SynchronizeServerData(false);
		return true;
	}
	if (savedDataOf(g_client.getAccountId()) == StoredValue::found && !LoadPlayerData())
		return false;
	SynchronizeServerData(true);
	return true;
}

void checkKnownAccount()
{
	const std::int64_t account = g_client.getAccountId();
	if (goOnWithStoredData())
		return;
	g_client.only_in_memory = true;
	g_client.status.accountId = account;
	if (g_client.GetLoginType() == LOGIN_TYPE_GUEST)
		SaveConfData(account);
	fetchLostData();
}

void readGates(Packet& packet)
{
	ClientStatus& status = g_client.status;
	status.gateId = packet.read().whole();
	status.gateCount = packet.read().whole();
	status.gateInfo.clear();
	for (std::int64_t left = status.gateCount; left > 0 && !packet.atEnd(); --left)
	{
		const std::int64_t id = packet.read().whole();
		const std::string host = packet.read().text();
		status.gateInfo[id] = {host, packet.read().whole()};
	}
}

void accountIsHere(Packet& packet)
{
	ClientStatus& status = g_client.status;
	g_client.DisconnectServer();
	readGates(packet);
	serverTimeHasCome(packet.read().whole());
	const std::int64_t bind = packet.read().whole();
	// Whatever becomes of the gate, the player's data belongs to this account from now on.
	SaveConfData(status.namedRowsId, status.loginType, bind);
	if (bind == WECHAT_BIND_NOT_SAMEACCOUNT3)
		SaveConfData(0);
	const auto gate = status.gateInfo.find(status.gateId);
	if (gate == status.gateInfo.end())
	{
		logwarn("the account service names a gate that it does not list");
		return g_client.ErrorCallBack(ERROR_INDEX);
	}
	status.gateIP = gate->second.gateIp;
	status.gatePort = gate->second.gatePort;
	g_client.SetStatus(NET_GATE);
}

// Without a link the player is known by this id. A profile that was begun without a link lacks it.
void noteOwnId()
{
	playerBase& profile = g_client.player->mPlayerBase;
	const bool is_named =
		g_client.status.namedRowsId == g_client.getAccountId() && g_client.GetPlayerId() > 0;
	if (!is_named || profile.unit.PlayerId == g_client.GetPlayerId())
		return;
	profile.unit.PlayerId = g_client.GetPlayerId();
	profile.UpdateToFile();
}

// The social account plays on another device. Before the game the player may take it over.
void askToTakeOver()
{
	const int type = g_client.GetLoginType();
	if (!isSocial(type))
		return logerror("unkown problem! A guest's account is bound to a social identity.");
	if (g_client.IsInGame())
		return kickByWeChat(type);
	type == LOGIN_TYPE_WECHAT ? DeleteConfWeChat() : DeleteConfFacebook();
	LoginWexinCallBack.set(appLifetime(),
		[type](std::optional<bool> answer)
		{
			LoginWexinCallBack.clear();
			if (answer.value_or(false) && cNetCheckConnected()) // the link may have gone meanwhile
			{
				g_client.status.netConnectTime = wallSeconds();
				return SendAccountLoginRequest(type, true);
			}
			g_client.DisconnectServer();
			switchScene("loadScene", [](Node&) { win01b_init(); });
		});
	ShowLoginWexin(2, text(type == LOGIN_TYPE_WECHAT ? 75 : 1352));
}
}

void beginLogin(int login_type)
{
	ClientStatus& status = g_client.status;
	status.namedAccountId = status.namedRowsId = 0; // an earlier try may have been somebody else's
	status.playerId = status.NewFlag = 0;
	status.gateIP.clear();
	g_client.SetLoginType(login_type);
	if (isSocial(login_type))
		g_client.SetAgentUID(GetBindUUIDWithFile().value_or(""));
	if (!linkIsWanted())
	{
		after(0, appLifetime(), [] { g_client.ErrorCallBack(ERROR_PHYSIC_NET_LOST); });
		return;
	}
	status.netConnectTime = wallSeconds();
	g_client.SetStatus(NET_ACCOUNT);
}

void beforeLoginAtHome(std::function<bool()> prepare)
{
	prepare_home = std::move(prepare);
}

// --- account service ---

void SendAccountLoginRequest(int login_type, bool take_over)
{
	const ClientStatus& status = g_client.status;
	if (isSocial(login_type) && status.deviceAgentUUID.empty())
	{
		dlog("a social login without an identity goes on as a guest's");
		g_client.SetLoginType(LOGIN_TYPE_GUEST);
		login_type = LOGIN_TYPE_GUEST;
	}
	if (isAtHome() && prepare_home && !prepare_home())
	{
		g_client.DisconnectServer();
		return g_client.ErrorCallBack(ERROR_INDEX);
	}
	showStep(account_asked);
	const std::string word = settingText(secret_word_setting);
	SendPacket = Packet();
	packUnit(SendPacket,
		LoginRecord{.type = login_type,
			.device = status.deviceUUID,
			.device_check = loginCheckValue(status.deviceUUID, word),
			.time = wallSeconds(),
			.version = SERVER_VERSION,
			.kept_device = status.deviceUUIDNew,
			.kept_check = loginCheckValue(status.deviceUUIDNew, word),
			.social = status.deviceAgentUUID,
			.takes_over = isSocial(login_type) && take_over,
			.is_social = isSocial(login_type),
			.kind_of_phone = google_play});
	SendServer("C_A_HandleClientLoginRequest", 0, SendPacket);
	serverTimeIsAsked();
}

void A_C_ClientLoginResp(const Value&, Packet& packet)
{
	ClientStatus& status = g_client.status;
	const int result = static_cast<int>(packet.read().whole(ERROR_INDEX));
	if (result == ERROR_LOGIN_VERIFY_WECHAT_BIND)
		return askToTakeOver();
	if (result != 0)
	{
		g_client.DisconnectServer();
		logwarn("the account service refuses the login:", result);
		if (result == LOGIN_ACCOUNT_NOT_EXIST && !std::exchange(told_of_wrong_word, true))
			force_print(
				"The server does not know this word, so the game plays without a link: start it with the "
				"--word that the host uses.");
		return g_client.ErrorCallBack(result);
	}
	status.uid = packet.read().whole();
	status.namedAccountId = packet.read().whole();
	status.playerId = packet.read().whole();
	status.NewFlag = packet.read().whole();
	packet.read();
	status.namedRowsId = rowsForLogin(presentIdentity(), status.namedAccountId, g_client.IsNewPlayer());
	// During play, a new account takes over only data that has no account yet; a known account takes none.
	if (!g_client.IsInGame() || (g_client.IsNewPlayer() && status.accountId <= 0))
		status.accountId = status.namedRowsId;
	accountIsHere(packet);
}

// --- gate ---

void LoginGate()
{
	ConnectRemoteServer(g_client.status.gateIP, g_client.status.gatePort,
		[]
		{
			SendPacket.clear();
			SendPacket.write(g_client.GetUID());
			SendServer("C_G_HandleClientLoginGate", g_client.status.namedAccountId, SendPacket);
		});
}

void G_C_LoginGateResp(const Value&, Packet& packet)
{
	const int result = static_cast<int>(packet.read().whole(ERROR_INDEX));
	if (result == 0)
		return g_client.SetStatus(NET_PLAYER);
	g_client.DisconnectServer();
	g_client.SetStatus(NET_NONE);
	g_client.ErrorCallBack(result);
}

// --- world ---

void LoginPlayer()
{
	SendPacket.clear();
	SendPacket.write(g_client.GetUID());
	SendPacket.write(g_client.GetPlayerId());
	SendPacket.write(GET_CHANNEL_PACKAGE());
	for (const Value& value : socialProfile())
		SendPacket.write(value);
	sendWorld("C_W_HandleClientLoginPlayer", SendPacket);
}

void W_C_PlayerLoginResp(const Value&, Packet& packet)
{
	const int result = static_cast<int>(packet.read().whole(ERROR_INDEX));
	if (result != 0)
	{
		logwarn("the world refuses the player:", result);
		if (result == busy_world)
			g_client.status.reconnectWaitTime = busy_pause;
		return g_client.ErrorCallBack(result);
	}
	g_client.status.netConnectTime = 0;
	g_client.status.playerId = packet.read().whole();
	startWaitingForData();
	forgetSocialProfile();
	SetLastLoginConfigPlayerID(g_client.GetPlayerId());
	g_client.SetStatus(NET_CHECK_DATA);
}

// --- whose data counts ---

void LoginCheckPacket()
{
	if (g_client.IsInGame())
		return checkDuringPlay();
	// An account stays new until the server hears of its play; here it may have played already.
	const bool is_new = g_client.IsNewPlayer() && savedDataOf(g_client.getAccountId()) != StoredValue::found;
	is_new ? checkNewAccount() : checkKnownAccount();
	g_client.player->mWeChatFriendMgr.onLoaded();
}

void P_C_RequestPlayerDataResp(const Value&, Packet&)
{
	playerDataHasCome();
	if (accountWaitsForLevel())
		return;
	const std::int64_t bind = bindOfSlot();
	const bool guest_has_played = g_LocalClient.getAccountId() > 0 &&
		(bind == WECHAT_BIND_SAMEACCOUNT1 || bind == WECHAT_BIND_NOT_SAMEACCOUNT2);
	if (!g_client.IsInGame() && (mustBeSettled(bind) || guest_has_played))
		return askToMerge(bind);
	loginIsComplete();
}

bool accountWaitsForLevel()
{
	return g_client.IsInGame() && g_client.playsForAnotherAccount() && isLevelUnderWay();
}

void loginIsComplete()
{
	stopWaitingForData();
	g_client.SetStatus(NET_OK);
	showStep(login_complete);
	if (g_client.GetLoginType() == LOGIN_TYPE_WECHAT)
		ConfDataSetWeChatLoadPlayerFinish();
	else if (g_client.GetLoginType() == LOGIN_TYPE_FACEBOOK)
		ConfDataSetFacebookLoadPlayerFinish();
	if (g_client.only_in_memory && g_client.IsNewPlayer())
		g_client.serverDataIsHere(); // a new account has nothing but what was played here
	noteOwnId();
	EnterGameScene();
}

// --- play on what the device holds ---

bool GoToLocalDataMode()
{
	showStep(local_data);
	const bool loaded = loadPresentPlayer();
	if (!loaded)
		showTip("Load Local Data Error!!!", TipColor::grey);
	if (!mustBeSettled(bindOfSlot()))
	{
		showStep(local_game);
		EnterGameScene();
	}
	return loaded;
}

void fallBackToLocalData()
{
	g_client.SetStatus(NET_NONE);
	CreatePlayerData(); // a part of the server's data may have come
	GetLoaclAccountId(g_client);
	// An account that was made just now has no data here yet: the device's own goes to it.
	const bool device_has_played = g_client.IsNewPlayer() &&
		savedDataOf(g_client.getAccountId()) == StoredValue::no_row &&
		savedDataOf(device_account) == StoredValue::found;
	if (device_has_played)
		loadDeviceData();
	else
		GoToLocalDataMode();
}
