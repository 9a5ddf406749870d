#include "player/client.h"

#include "player/data_loop.h"
#include "player/device_ids.h"
#include "player/link.h"
#include "player/messages.h"
#include "player/player.h"

#include "phone/phone.h"

ClientRecord g_client;
ClientRecord g_LocalClient;

void ClientRecord::SetLoginType(int type)
{
	status.loginType = type;
	status.deviceAgentUUID.clear();
}

void ClientRecord::GoToGame()
{
	status.bInGame = true;
	status.netConnectTime = 0;
}

void ClientRecord::serverDataIsHere()
{
	if (std::exchange(only_in_memory, false))
		SaveAllData();
}

ClientRecord& NewPlayer(int login_type, ClientRecord& record)
{
	record = ClientRecord();
	record.status.loginType = login_type;
	record.status.deviceUUID = GetDeviceID();
	record.status.deviceUUIDNew = GetDeviceID3WithFile();
	CreatePlayerData(record);
	return record;
}

void CreatePlayerData(ClientRecord& record)
{
	record.player = std::make_shared<PlayerAbstract>(record);
}

void sendWorld(std::string_view name, Packet& packet)
{
	if (!g_client.IsConnected())
		connectToGate();
	SendServer(name, g_client.getAccountId(), packet, SERVICE_WORLDSERVER);
}
