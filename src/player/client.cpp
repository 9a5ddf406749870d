#include "player/client.h"

#include "player/link/account_slots.h"
#include "player/link/device_ids.h"
#include "player/link/link.h"
#include "player/link/messages.h"
#include "player/link/server_data.h"
#include "player/player.h"
#include "player/storage/data_loop.h"
#include "runtime/names.h"

#include "phone/phone.h"
#include "runtime/ui/following.h"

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
	const bool device_was_unreadable = std::exchange(only_in_memory, false);
	loadWhatServerLeftOut(device_was_unreadable);
	if (!device_was_unreadable)
		return;
	SaveAllData();
	writeAccountSlots();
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
	dataHasChanged();
	record.player = std::make_shared<PlayerAbstract>(record);
	record.rows_account = 0;
}

void loadClientEntryPoints()
{
	declareVar("GlobalSendIDFAClick",
		[](const Value::List& click)
		{
			const Value given = click;
			Packet packet;
			packet.write(g_client.GetPlayerId());
			packet.write(given[0].text());
			packet.write(given[1].whole());
			sendWorld("C_P_HandleClientIDFAClickRecord", packet);
		});
	declareVar("GlobleSendToServerPurchaseFail",
		[](const Value::List& failure)
		{
			const Value given = failure;
			if (g_client.player)
				GetBasicInfo().sendPurchaseFail(given[0], given[1]);
		});
}

void sendWorld(std::string_view name, Packet& packet)
{
	if (!g_client.IsConnected())
		connectToGate();
	SendServer(name, g_client.status.namedAccountId, packet, SERVICE_WORLDSERVER);
}

void sendForPlayer(std::string_view name, Packet& packet)
{
	if (!g_client.playsForAnotherAccount() || resetIsOpen())
		sendWorld(name, packet);
}
