#include "player/link/reconnect.h"

#include "core/clock.h"
#include "core/log.h"
#include "core/steps.h"
#include "phone/link.h"
#include "phone/phone.h"
#include "player/link/account_origins.h"
#include "player/link/account_slots.h"
#include "player/link/connection.h"
#include "player/link/link.h"
#include "player/link/login.h"
#include "player/link/messages.h"
#include "player/link/server_data.h"
#include "player/player.h"
#include "rules/levels/merged_levels.h"
#include "rules/protocol/result_codes.h"
#include "runtime/screens/account.h"
#include "runtime/state/updates.h"
#include "runtime/text/fixed_words.h"
#include "runtime/text/level_names.h"
#include "runtime/text/texts.h"
#include "runtime/ui/sounds.h"
#include "runtime/ui/tips.h"

namespace
{
constexpr std::int64_t login_patience = 15; // s from the start of a login to the world's answer
constexpr int merge_step = 8;               // on the wait screen
constexpr int no_link_text = 2850;
constexpr double screen_is_back = 0.1; // s; a toast goes with the scene that shows it
constexpr double look_again = 0.1;     // s
constexpr FixedWords kick_notice{"账号在别的设备上登录，请您检查账号是否安全。", 4212};

bool waits_for_data = false;
std::string silent_host; // that the player was told of
Lifetime joining;

bool isFacebook()
{
	return g_client.GetLoginType() == LOGIN_TYPE_FACEBOOK;
}

// A social identity plays on without a link only where its data has been before.
bool canPlayLocally()
{
	if (!isSocial(g_client.GetLoginType()))
		return true;
	const bool can = isFacebook() ? ConfDataIsBindFacebook() : ConfDataIsBindWeChat();
	if (!can)
		dlog("the login failed, and this social identity has no data here to play on");
	return can;
}

// There is nothing to play on: the player chooses again how to come in.
void backToLoginScreen()
{
	g_client.DisconnectServer();
	g_client.SetStatus(NET_NONE);
	g_client.status.netConnectTime = 0;
	stopWaitingForData();
	if (!g_client.IsInGame())
		CreatePlayerData(); // half a player is neither stored nor handed to the next login
	takeWaitScreenOff();
	after(screen_is_back, appLifetime(), [] { showTip(no_link_text); });
}

void loginFailedBeforeGame()
{
	stopWaitingForData();
	LoginWexinFlag = MergeOutcome::none;
	if (canPlayLocally())
		fallBackToLocalData();
	else if (!LoginWexinCallBack) // a question to the player can wait
		backToLoginScreen();
}

void tellWhoWaits()
{
	if (g_client.status.bShowConTip)
		NetReconnectCallBack(false);
}

void loginErrorInGame(int code)
{
	const NetStatus state = g_client.GetLoginStatus();
	if (state == NET_OK)
		g_client.SetStatus(NET_RECONNECT);
	else if (state != NET_RECONNECT || code != ERROR_PHYSIC_NET_LOST)
	{
		g_client.DisconnectServer();
		g_client.SetStatus(NET_NONE);
	}
	tellWhoWaits();
}

// A player who wants to meet a friend would wonder why he plays alone.
void tellThatNoHostAnswers()
{
	if (!isAtHome() && std::exchange(silent_host, lastCalledServer()) != lastCalledServer())
		force_print("No game server answers at " + lastCalledServer() +
			", so the game plays without a link and goes on trying. Was the host's game started with "
			"--host?");
}

void loginTookTooLong()
{
	if (VersionNotMatchStopNetwork)
		return dlog("the login took too long, but this version may not log in anyway");
	if (g_client.IsInGame())
		return tellWhoWaits();
	if (canPlayLocally())
	{
		g_client.DisconnectServer();
		tellThatNoHostAnswers();
	}
	loginFailedBeforeGame();
}

// The link may count as up all the while, and a new account is even logged in before its data has come.
void checkServersSilence()
{
	if (!g_client.IsInGame() && LoginWexinCallBack)
		return expectAnswer(); // it is the player who is asked
	if (!serverIsSilent())
		return;
	if (g_client.IsInGame() && serverDataIsAwaited())
	{
		g_client.DisconnectServer();
		g_client.SetStatus(NET_NONE); // a new login asks again
	}
	else if (!g_client.IsInGame() && std::exchange(waits_for_data, false))
		loginTookTooLong();
}

void sendMerge(bool merge, const Value::List& levels)
{
	SendPacket.clear();
	SendPacket.write(g_client.GetPlayerId());
	SendPacket.write(g_client.status.deviceUUIDNew);
	SendPacket.write(g_client.status.deviceAgentUUID);
	SendPacket.write(merge ? 1 : 0);
	for (const Value& value : levels)
		SendPacket.write(value);
	sendWorld("C_W_HandleClientMergerWeChat", SendPacket);
}

void sendGuestLevels()
{
	const auto& levels = g_LocalClient.player->mMapMgr.units;
	Packet values;
	values.write(static_cast<std::int64_t>(levels.size()));
	for (const auto& [id, level] : levels)
		packUnit(values, level);
	sendMerge(true, values.dataTab);
}

// Game and server both add the guest's levels to what they hold, so they must hold the same by then: what the
// account has played without a link goes first.
void joinWhenQueueIsThrough()
{
	if (!guestIsJoining())
		return;
	g_client.player->mPacketCache.sendAll();
	if (!resetIsWished() && g_client.player->mPacketCache.isThrough())
		return sendGuestLevels();
	after(look_again, joining, joinWhenQueueIsThrough);
}

void takeOverGuestLevels()
{
	PlayerAbstract& player = *g_client.player;
	const PlayerAbstract& guest = *g_LocalClient.player;
	if (takeOverLevels(player.mBasicInfo.unit, player.mMapMgr.units, guest.mMapMgr.units,
			guest.mBasicInfo.getFirstMaxMapID()))
	{
		continueTutorial(player.mBasicInfo.unit.RookieStep);
		player.booksHaveChanged();
	}
	SaveConfData(0); // the guest's progress lives in the social account from now on
}
}

void OnLoginError(int code)
{
	dlog("login error", code);
	if (!g_client.IsInGame())
		loginFailedBeforeGame();
	else if (code == GATE_RECONNECT_KICK_BY_WECHAT)
		kickByWeChat(g_client.GetLoginType());
	else
		loginErrorInGame(code);
}

void ClientRecord::ErrorCallBack(int code)
{
	OnLoginError(code);
}

void startWaitingForData()
{
	waits_for_data = true;
}

void stopWaitingForData()
{
	waits_for_data = false;
}

void checkLoginTime()
{
	checkServersSilence();
	std::int64_t& began = g_client.status.netConnectTime;
	const std::int64_t waited = wallSeconds() - began;
	const bool can_wait = waited >= 0 && waited <= login_patience; // a clock that was set back cannot tell
	if (CheckNetConnected() || began <= 0 || can_wait || g_currNetVersion >= update_level::announced)
		return;
	began = 0;
	loginTookTooLong();
}

// --- the link is gone ---

void keepLinkAlive()
{
	if (!g_client.IsInGame() || CheckNetConnected())
		return;
	const bool has_waited = g_client.GetLoginStatus() == NET_CHECK_DATA && !serverDataIsAwaited();
	if (has_waited && !accountWaitsForLevel())
		g_client.SetStatus(NET_CHECK_DATA); // where the level has held the login up
	else
		g_client.ReConnect();
}

void ClientRecord::ReConnect()
{
	if (!linkIsWanted() || cNetCheckConnecting() || loginAwaitsAnswer() || accountPlaysElsewhere())
		return;
	if (status.reconnectWaitTime > 0)
	{
		dlog("ReConnect but wait!", status.reconnectWaitTime--);
		return;
	}
	SetStatus(status.netStatus == NET_RECONNECT ? NET_RECONNECT : NET_ACCOUNT);
	status.bShowConTip = false;
}

void LoginReconnect()
{
	ConnectRemoteServer(g_client.status.gateIP, g_client.status.gatePort,
		[]
		{
			SendPacket.clear();
			SendPacket.write(g_client.GetUID());
			SendServer("C_G_HandleClientReconnectGate", g_client.status.namedAccountId, SendPacket);
		});
}

void G_C_HandleClientReconnectGateResp(const Value& header, Packet&)
{
	const int result = static_cast<int>(header.whole(ERROR_INDEX));
	dlog("the gate's answer to the reconnect:", result);
	if (result == 0)
		g_client.SetStatus(NET_OK);
	else
		OnLoginError(result);
}

// --- the account plays elsewhere ---

void kickByWeChat(int login_type)
{
	if (login_type == LOGIN_TYPE_WECHAT)
		DeleteConfWeChat();
	else if (login_type == LOGIN_TYPE_FACEBOOK)
		DeleteConfFacebook();
	else
		return dlog("kickByWeChat unknown type:", login_type);
	if (login_type == LOGIN_TYPE_FACEBOOK && !g_client.IsInGame())
		return backToLoginScreen(); // its prompt tells nothing, and has no button to leave by
	g_client.status.bNeedReconnect = false;
	g_client.DisconnectServer(); // what is played from now on waits, unsent, for the account's return
	g_client.SetStatus(NET_NONE);
	ShowLoginWexin(3, kick_notice.readable());
	LoginWexinCallBack.set(appLifetime(),
		[](std::optional<bool>)
		{
			battlePlaySound(Sound::silence);
			cDoExit();
		});
}

bool accountPlaysElsewhere()
{
	return isSocial(g_client.GetLoginType()) && !g_client.status.bNeedReconnect;
}

void G_C_HandleClientKickWeChatResp(const Value&, Packet&)
{
	kickByWeChat(g_client.GetLoginType());
}

// --- the guest's progress ---

void askToMerge(std::int64_t bind)
{
	const std::string level = std::to_string(levelNumber(g_client.player->mBasicInfo.getFirstMaxMapID()));
	LoginWexinCallBack.set(appLifetime(),
		[bind](std::optional<bool> answer)
		{
			LoginWexinCallBack.clear();
			if (!cNetCheckConnected())
				return backToLoginScreen(); // the link went while the player was thinking
			if (answer.value_or(false))
			{
				g_client.SetStatus(NET_WECHAT_MERGER);
				LoginWexinFlag = bind == WECHAT_BIND_NOT_SAMEACCOUNT4 ? MergeOutcome::merged_and_more
																	  : MergeOutcome::merged;
				return;
			}
			dlog("wechat login by not merger local data!");
			sendMerge(false, {});
			LoginWexinFlag = MergeOutcome::not_merged;
		});
	ShowLoginWexin(2, isFacebook() ? text(1353) + level + text(1362) : text(76) + level + text(77));
}

void LoginWeChatMerger()
{
	if (!g_client.IsInGame())
		SetLoadingDetail(merge_step);
	joining.renew();
	joinWhenQueueIsThrough();
}

bool guestIsJoining()
{
	return g_client.GetLoginStatus() == NET_WECHAT_MERGER && g_client.IsConnected() && cNetCheckConnected();
}

void C_W_HandleClientMergerWeChatResp(const Value&, Packet& packet)
{
	const std::int64_t error = packet.read().whole(ERROR_INDEX);
	const bool merged = packet.read().whole() == 1;
	dlog("the answer to the merge:", error, merged);
	if (error == ERROR_MERGER_WECHAT_INFO_CHANGE)
		return kickByWeChat(g_client.GetLoginType());
	if (error != 0)
		return backToLoginScreen();
	if (merged)
		takeOverGuestLevels();
	loginIsComplete();
}
