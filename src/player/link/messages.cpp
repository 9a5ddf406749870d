#include "player/link/messages.h"

#include "core/log.h"
#include "player/link/connection.h"
#include "player/link/link.h"
#include "player/link/login.h"
#include "player/link/reconnect.h"
#include "player/link/requests.h"
#include "player/link/server_clock.h"
#include "player/link/server_data.h"
#include "player/player.h"
#include "player/storage/data_loop.h"
#include "rules/protocol/message_code.h"

#include <algorithm>

Packet SendPacket;
Packet RecvPacket;

namespace
{
using Handler = void (*)(const Value& header, Packet& packet);

// --- When an answer counts. A server can send anything at any time, and the player who is loaded may belong
// to another one: at a friend's server that is slow to answer, a visitor plays on as at home.

template <NetStatus step>
bool loginAwaitsIt()
{
	return g_client.GetLoginStatus() == step;
}

// The login over this link has named an account and reached the world.
bool isInWorld()
{
	return loginAwaitsIt<NET_CHECK_DATA>() || loginAwaitsIt<NET_WECHAT_MERGER>() || loginAwaitsIt<NET_OK>();
}

// A player of another account is out of this server's reach. A reset puts the named account's in place.
bool isAboutThisPlayer()
{
	return isInWorld() && (!g_client.playsForAnotherAccount() || resetIsOpen());
}

struct Message
{
	std::string_view name;
	Handler handler = nullptr; // for answers
	bool (*counts)() = isAboutThisPlayer;
};

// The first two letters say who sends to whom: client, account service, gate, world server, player data.
constexpr Message messages[] = {
	{"C_A_HandleClientAccountRegister"},
	{"C_A_HandleClientLoginRequest"},
	{"A_C_ClientLoginResp", A_C_ClientLoginResp, loginAwaitsIt<NET_ACCOUNT>},
	{"C_G_HandleClientLoginGate"},
	{"G_C_LoginGateResp", G_C_LoginGateResp, loginAwaitsIt<NET_GATE>},
	{"C_W_HandleClientAutoPlayerName"},
	{"C_W_HandleClientCreatePlayer"},
	{"C_W_HandleClientLoginPlayer"},
	{"W_C_PlayerLoginResp", W_C_PlayerLoginResp, loginAwaitsIt<NET_PLAYER>},
	{"C_G_HandleClientReconnectGate"},
	{"G_C_HandleClientReconnectGateResp", G_C_HandleClientReconnectGateResp, loginAwaitsIt<NET_RECONNECT>},
	{"C_P_RequestPlayerData"},
	{"P_C_RequestPlayerDataResp", P_C_RequestPlayerDataResp, isInWorld},
	{"C_P_ResetPlayerData"},
	{"P_C_ResetPlayerDataResp", P_C_ResetPlayerDataResp, isInWorld},
	{"C_P_ResetPlayerDataEnd"},
	{"P_C_HandleServerResetPlayerData", P_C_HandleServerResetPlayerData, isInWorld},
	{"P_C_HandlePlayerInfoEventResp", P_C_HandlePlayerInfoEventResp},
	{"C_P_HandlePlayerInfoEventRequest"},
	{"C_P_CheckServerTime"},
	{"C_P_CheckServerTimeBack", C_P_CheckServerTimeBack},
	{"C_W_HandleClientMergerWeChat"},
	{"C_W_HandleClientMergerWeChatResp", C_W_HandleClientMergerWeChatResp},
	{"G_C_HandleClientKickWeChatResp", G_C_HandleClientKickWeChatResp},
	{"C_P_HandleClientGetSelfWeChatInfo"},
	{"P_C_GetSelfWeChatInfoResp", P_C_GetSelfWeChatInfoResp},
	{"C_P_HandleClientGetFriendWeChatInfo"},
	{"P_C_GetFriendWeChatInfoResp", P_C_GetFriendWeChatInfoResp},
	{"P_C_GetOtherWeChatSimpleInfoResp", P_C_GetOtherWeChatSimpleInfoResp},
	{"C_P_HandleClientGetOtherWeChatSimpleInfo"},
	{"P_C_HandlePlayerCooldownCache", P_C_HandlePlayerCooldownCache},
	{"C_P_HandleClientIDFAClickRecord"},
	{"C_P_HandleClientSavePurchaseFail"},
	{"C_P_Sqlite3ErrorSendServer"},
	{"C_P_FlushErrorSendServer"},
	{"C_W_CARD_GET"},
	{"C_W_CARD_STUNT_LEVEL_UP"},
	{"C_W_CARD_HPMAX_LEVEL_UP"},
	{"C_W_CARD_HANG_REQUEST"},
	{"C_W_CARD_HANG_GET_PAIN"},
	{"C_W_CARD_HANG_BUY"},
	{"C_W_SET_CARD"},
	{"C_W_EQUIP_ITEM"},
};

constexpr bool codesDiffer()
{
	for (const Message& one : messages)
		for (const Message& other : messages)
			if (&one != &other && cGetMessageCode(one.name) == cGetMessageCode(other.name))
				return false;
	return true;
}
static_assert(codesDiffer(), "two messages would be taken for each other");

template <class Test>
const Message* findMessage(Test test)
{
	const auto found = std::find_if(std::begin(messages), std::end(messages), test);
	return found == std::end(messages) ? nullptr : found;
}

void dispatchOne(const Value& header, const Value& values)
{
	RecvPacket = Packet(values.list());
	const std::int64_t code = RecvPacket.read().whole();
	const Message* message =
		findMessage([code](const Message& known) { return cGetMessageCode(known.name) == code; });
	if (!message || !message->handler)
		return logerror("net message[", message ? message->name : "nil", "] callback is nil");
	if (!g_client.IsConnected() || !message->counts())
		return dlog("a server sent what does not count now:", message->name);
	answerHasCome();
	messageHasCome();
	Packet packet = RecvPacket; // a handler may cause the next message to be handled
	hearMessage([&] { message->handler(header, packet); });
}
}

void SendServer(std::string_view name, std::int64_t account_id, Packet& packet, int service)
{
	if (!findMessage([name](const Message& known) { return known.name == name; }))
		return logMissing("message", name);
	packet.addPosValue(1, cGetMessageCode(name));
	sendMessage(service, account_id, packet.dataTab);
}

void DISPATCH_NET(const Value& header, const Value& message)
{
	if (message.list().empty())
		return logerror("a message without values is dropped");
	if (!message[0].isList())
		return dispatchOne(header, message);
	for (const Value& one : message.list())
		dispatchOne(header, one);
}
