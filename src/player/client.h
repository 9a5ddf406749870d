// Who plays on this device. There are two records: `g_client` logs in and plays; `g_LocalClient` holds the
// guest data that the device has kept, so that a login can compare or merge it. Only what `g_client` holds is
// ever written.
//
// The account id says where the data lies. For each way to play, these ids are used:
//
//   who plays                                   loaded                  saved          sent
//   ------------------------------------------  ----------------------  -------------  ----
//   guest, never online                         -1 (the guest slot)     -1             -
//   first start (guest slot 0)                  new player              -1             -
//   guest of account A, no link                 A (the guest slot)      A              -
//   social identity with a finished slot,       the slot's account S    S              -
//     no link
//   social identity without one, no link        nothing: it must log in
//   new account A, device has played before     -1                      A from now on  A
//   new account A, nothing kept                 the server's            A              A
//   account A, operations waiting               A                       A              A
//   account A, none waiting                     the server's            A              A
//   account A, taken over from another device   the server's            A              A
//   in the game as -1, the login names a new A  what is in memory       A from now on  A
//   in the game as -1, it names a known A       the server's (a reset,  -1 until then  A
//                                               after a level)
//   in the game as B, it names any other A      the same                B until then   A
//   data that cannot be read                    new player, in memory   nothing until  A
//                                                                       the server's
//                                                                       data is here
//   the device's guest data (`g_LocalClient`)   the guest slot's id     never          never
//
// When data moves from one id to another, all of it is written under the new one (see data_loop.cpp).
// The rows of -1 go in the same transaction: the first account that takes them over owns them.
#pragma once

#include "rules/define.h"
#include "rules/protocol/packet.h"

#include <cstdint>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>

class PlayerAbstract;

constexpr std::int64_t device_account = -1; // data that belongs to no server's account yet

enum class NetStatus // how far a login has come
{
	NET_NONE,
	NET_ACCOUNT,
	NET_GATE,
	NET_PLAYER,
	NET_CHECK_DATA,
	NET_RECONNECT,
	NET_OK,
	NET_WECHAT_MERGER
};
using enum NetStatus;

struct Gate
{
	std::string gateIp;
	std::int64_t gatePort = 0;
};

struct ClientStatus
{
	int loginType = LOGIN_TYPE_GUEST;
	std::string deviceAgentUUID; // the social identity
	std::string deviceUUID;
	std::string deviceUUIDNew;

	std::int64_t uid = 0;            // of this login: the account service gives it, gate and world ask for it
	std::int64_t accountId = 0;      // 0: none yet; -1: data that belongs to no server's account yet
	std::int64_t namedAccountId = 0; // the last login has named it; every message carries it
	std::int64_t namedRowsId = 0;    // the local id of its data: see link/account_origins.h
	std::int64_t playerId = 0;
	std::int64_t NewFlag = 0;

	NetStatus netStatus = NET_NONE;
	int bNetConnect = 0; // 0 not connected, 1 connecting, 2 connected
	std::map<std::int64_t, Gate> gateInfo;
	std::int64_t gateCount = 0;
	std::int64_t gateId = 0;
	std::string gateIP;
	std::int64_t gatePort = 0;

	bool bInGame = false;
	std::int64_t netConnectTime = 0; // when the login that is timed began
	int reconnectWaitTime = 0;
	bool bNeedReconnect = true;
	bool bShowConTip = false;
	bool bLocalLoadByGuest = true; // a new account takes over what the device has kept

	std::string weChatNickname;
	std::string weChatHeadimgurl;
	std::int64_t sex = 0;
	std::string facebookNickname;
	std::string facebookHeadimgurl;
};

class ClientRecord
{
public:
	ClientStatus status;
	std::set<std::string_view> dirtyFlag; // units that changed since they were stored
	std::shared_ptr<PlayerAbstract> player;

	std::int64_t rows_account = 0; // the account under which all of this data was last stored or loaded
	bool only_in_memory = false;   // after data that could not be read: nothing is saved, so that data stays

	std::int64_t GetUID() const { return status.uid; }
	std::int64_t getAccountId() const { return status.accountId; }
	std::int64_t GetPlayerId() const { return status.playerId; }
	// The login has named another account than the one whose data is loaded.
	bool playsForAnotherAccount() const
	{
		return status.namedRowsId != 0 && status.namedRowsId != status.accountId;
	}
	bool IsNewPlayer() const { return status.NewFlag == 1; }

	int GetLoginType() const { return status.loginType; }
	void SetLoginType(int type); // also forgets the social identity
	void SetAgentUID(const std::string& id) { status.deviceAgentUUID = id; }

	void GoToGame();
	bool IsInGame() const { return status.bInGame; }

	// --- the login and the link (link/connection.cpp, link/reconnect.cpp) ---
	NetStatus GetLoginStatus() const { return status.netStatus; }
	void SetStatus(NetStatus state); // and takes the step of that state (login.h)
	void ErrorCallBack(int code);    // a login or the link has failed
	void DisconnectServer();
	void ReConnect(); // one try, when it is time for one
	bool IsConnected() const { return status.bNetConnect == 2; }
	void StartConnect() { status.bNetConnect = 1; }
	void OnConnect() { status.bNetConnect = 2; }
	void OnDisconnect() { status.bNetConnect = 0; }

	// After the server has sent the whole of a player: from now on this is the data to keep.
	void serverDataIsHere();
};

void loadClientEntryPoints(); // declares the entry points that `phone/` calls

extern ClientRecord g_client;
extern ClientRecord g_LocalClient;

ClientRecord& NewPlayer(int login_type, ClientRecord& record = g_client);
void CreatePlayerData(ClientRecord& record = g_client); // a fresh player, neither loaded nor seeded

// Every message to the world server leaves here. Without a link it is lost, and the game reconnects.
void sendWorld(std::string_view name, Packet& packet);
// The same for all that the player does and asks. It is lost as well while the login has named another account:
// that server has no business with this player.
void sendForPlayer(std::string_view name, Packet& packet);
