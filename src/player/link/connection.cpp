#include "player/link/connection.h"

#include "core/callback_slot.h"
#include "core/clock.h"
#include "core/log.h"
#include "core/steps.h"
#include "phone/link.h"
#include "player/client.h"
#include "player/link/deferred_action.h"
#include "player/link/link.h"
#include "player/link/login.h"
#include "player/link/messages.h"
#include "player/link/reconnect.h"
#include "player/link/requests.h"
#include "player/link/server_clock.h"
#include "player/link/server_data.h"
#include "player/player.h"
#include "player/progress/lucky_claims.h"
#include "rules/protocol/result_codes.h"
#include "runtime/screens/account.h"
#include "runtime/ui/tips.h"

#include <algorithm>
#include <optional>
#include <utility>

namespace
{
constexpr double answer_patience = 15; // s for one step of a login
constexpr double silence_limit = 20;   // s without a byte, after a request
constexpr int text_plays_elsewhere = 2851;

struct Address
{
	std::string host;
	std::int64_t port = 0;
};

Address account_service;
Address last_called;
CallbackSlot<> g_onConnect;
double step_began = 0; // of the login, in game time
double silent_since = 0;
std::optional<double> asked_at; // the oldest request after which no message has come
bool link_is_wanted = true;
int connections = 0; // so far; the last one of a login is its link

void sendWhatWaits()
{
	g_client.player->mPacketCache.sendAgain();
	askForWishedReset();
	sendLuckyClaimsAgain();
}

void nothingMoreWillCome()
{
	asked_at.reset();
	clocksAreUncompared();
	serverDataWillNotCome();
	requestsAreLost();
}
}

void loadConnection()
{
	account_service = {};
	g_onConnect.clear();
	dropDeferredAction();
	step_began = 0;
	silent_since = 0;
	asked_at.reset();
	forgetRequests();
	stopWaitingForData();
	openLink({.connected = OnClientConnected, .lost = OnClientDisconnected, .message = DISPATCH_NET});
}

void wantLink(bool wanted)
{
	link_is_wanted = wanted;
}

bool linkIsWanted()
{
	return link_is_wanted;
}

void SetAccountAddr(const std::string& host, std::int64_t port)
{
	account_service = {host, port};
}

std::string lastCalledServer()
{
	return last_called.host + ":" + std::to_string(last_called.port);
}

void ConnectRemoteServer(const std::string& host, std::int64_t port, std::function<void()> onConnect)
{
	last_called = {host, port};
	if (ConnectServer(host, port))
		g_client.StartConnect();
	else
		dlog("cant connect to server", host, port);
	g_onConnect.set(appLifetime(), std::move(onConnect));
}

void askOverEachNewLink(const Lifetime& owner, std::function<void()> ask)
{
	constexpr double look_every = 0.1;
	constexpr int none = 0;
	every(look_every, owner,
		[asked_over = CheckNetConnected() ? connections : none, ask = std::move(ask)]() mutable
		{
			if (CheckNetConnected() && std::exchange(asked_over, connections) != connections)
				ask();
		});
}

void OnClientConnected(int result)
{
	if (result != 0)
		return; // the next try is the reconnect timer's, or the login's time is up
	++connections;
	forgetTimeQuestions();
	if (g_client.player)
		g_client.player->mSocialMgr.forgetOpenQuestions();
	g_client.OnConnect();
	g_onConnect.callAndClear();
}

// `ErrorCallBack` may start a new connection at once. The record says "not connected" until that one is up.
void OnClientDisconnected()
{
	nothingMoreWillCome();
	g_client.ErrorCallBack(ERROR_PHYSIC_NET_LOST);
	g_client.OnDisconnect();
}

void LoginAccount()
{
	ConnectRemoteServer(
		account_service.host, account_service.port, [] { SendAccountLoginRequest(g_client.GetLoginType()); });
}

bool loginAwaitsAnswer()
{
	const NetStatus state = g_client.GetLoginStatus();
	const bool is_patient = state == NET_CHECK_DATA && accountWaitsForLevel();
	return state != NET_NONE && state != NET_OK && cNetCheckConnected() &&
		(is_patient || gameTime() - step_began < answer_patience);
}

void expectAnswer()
{
	silent_since = gameTime();
}

void awaitBytes()
{
	if (!asked_at && CheckNetConnected())
		asked_at = gameTime();
}

void messageHasCome()
{
	asked_at.reset();
	expectAnswer();
}

void breakSilentLink()
{
	if (!asked_at || gameTime() - std::max(*asked_at, cNetLastHeard()) < silence_limit - time_rounding)
		return;
	dlog("the server has gone silent; the link counts as broken");
	::DisconnectServer();
	OnClientDisconnected();
}

bool serverIsSilent()
{
	return gameTime() - silent_since > answer_patience;
}

void ClientRecord::DisconnectServer()
{
	nothingMoreWillCome();
	status.bNetConnect = 0;
	::DisconnectServer();
}

void ClientRecord::SetStatus(NetStatus state)
{
	status.netStatus = state;
	step_began = gameTime();
	switch (state)
	{
	case NET_ACCOUNT:
		nothingMoreWillCome();
		return LoginAccount();
	case NET_GATE:
		return LoginGate();
	case NET_PLAYER:
		return LoginPlayer();
	case NET_CHECK_DATA:
		return LoginCheckPacket();
	case NET_RECONNECT:
		nothingMoreWillCome();
		return LoginReconnect();
	case NET_WECHAT_MERGER:
		sendWhatWaits();
		return LoginWeChatMerger();
	case NET_OK:
		sendWhatWaits();
		return NetReconnectCallBack(true); // takes the reconnect tip away
	case NET_NONE:
		return;
	}
}

// --- what the player's data asks of the link ---

bool CheckNetConnected(bool show_tip)
{
	if (show_tip)
		g_client.status.bShowConTip = true;
	const bool connected =
		cNetCheckConnected() && g_client.IsConnected() && g_client.GetLoginStatus() == NET_OK;
	if (!connected && show_tip && accountPlaysElsewhere())
		showLastingTip(text_plays_elsewhere); // a Facebook player was told nothing when that began
	else if (!connected && show_tip)
	{
		ShowReloginTip();
		g_client.ReConnect();
	}
	return connected;
}

void connectToGate()
{
	const ClientStatus& status = g_client.status;
	if (status.gateIP.empty() || cNetCheckConnecting())
		return;
	ConnectRemoteServer(status.gateIP, status.gatePort, [] { g_client.SetStatus(NET_GATE); });
}

void sendMessage(int service, std::int64_t account_id, const Value::List& message)
{
	cClientSend(service, account_id, message);
}
