#include "player/player.h"

#include "player/client.h"
#include "player/link/link.h"
#include "player/link/messages.h"
#include "player/link/server_data.h"

namespace
{
// The player that a message is for; held, since a handler may put another in its place.
std::shared_ptr<PlayerAbstract> onlinePlayer(std::string_view message)
{
	if (!g_client.player)
		logerror(message, "player is not exist in the vm...");
	return g_client.player;
}
}

PlayerAbstract::PlayerAbstract(ClientRecord& owner) : client(owner) {}

PlayerAbstract::~PlayerAbstract() = default;

NetAbstract* PlayerAbstract::GetSystem(std::int64_t system_id) const
{
	for (NetAbstract* unit : units_)
		if (static_cast<int>(unit->ObjType) == system_id)
			return unit;
	logerror("Get System By Code:", system_id, "is not exist");
	return nullptr;
}

void PlayerAbstract::booksHaveChanged()
{
	mBasicInfo.UpdateToFile();
	mMapMgr.UpdateToFile();
	mPackageMgr.UpdateToFile();
	mCooldownMgr.UpdateToFile();
}

void PlayerAbstract::sendWorld(Value::List operation)
{
	if (resetIsOpen())
		holdBackOperation(std::move(operation));
	else
		mPacketCache.recievepacket(std::move(operation));
}

// The server answers with the new amounts of what has changed. It must know by then what the player has
// earned and spent before, so what waits in the queue goes first.
void PlayerAbstract::sendWorldDirect(Value::List operation)
{
	mPacketCache.sendAll();
	SendPacket.clear();
	SendPacket.write(g_client.GetPlayerId());
	SendPacket.write(false);
	SendPacket.write(std::move(operation));
	sendServer(SendPacket);
}

void PlayerAbstract::sendServer(Packet& packet)
{
	sendForPlayer("C_P_HandlePlayerInfoEventRequest", packet);
	awaitBytes();
}

void PlayerAbstract::ResetData(ResetReason reason)
{
	wishForReset(reason);
}

void PlayerAbstract::ResetDataEnd()
{
	SendPacket.clear();
	SendPacket.write(g_client.GetPlayerId());
	::sendWorld("C_P_ResetPlayerDataEnd", SendPacket);
}

void P_C_HandlePlayerInfoEventResp(const Value&, Packet& packet)
{
	const auto player = onlinePlayer("P_C_HandlePlayerInfoEventResp");
	if (!player)
		return;
	const std::int64_t error = packet.read().whole();
	const std::int64_t seq = packet.read().whole();
	player->mPacketCache.takeAnswer(error, seq, packet);
	showWhatHasCaughtUp();
}

void P_C_HandleServerResetPlayerData(const Value&, Packet&)
{
	logerror("P_C_HandleServerResetPlayerData Server reset data...");
	if (g_client.player)
		g_client.player->ResetData(ResetReason::server_wants_it);
}

void P_C_HandlePlayerCooldownCache(const Value&, Packet& packet)
{
	if (const auto player = onlinePlayer("P_C_HandlePlayerCooldownCache"))
		player->mCooldownMgr.updateCache(packet);
}

void P_C_GetSelfWeChatInfoResp(const Value&, Packet& packet)
{
	if (const auto player = onlinePlayer("P_C_GetSelfWeChatInfoResp"))
		player->mWeChatFriendMgr.updateSelfInfo(packet);
}

void P_C_GetFriendWeChatInfoResp(const Value&, Packet& packet)
{
	if (const auto player = onlinePlayer("P_C_GetFriendWeChatInfoResp"))
		player->mWeChatFriendMgr.updateInfo(packet);
}

void P_C_GetOtherWeChatSimpleInfoResp(const Value&, Packet& packet)
{
	if (const auto player = onlinePlayer("P_C_GetOtherWeChatSimpleInfoResp"))
		player->mWeChatFriendMgr.updateOtherSimpleInfo(packet);
}
