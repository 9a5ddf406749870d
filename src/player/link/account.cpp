#include "player/link/account.h"

#include "core/clock.h"
#include "player/client.h"
#include "player/player.h"

accInfoMgr::accInfoMgr(PlayerAbstract& owner) : NetSingleUnit(owner, "mAccMgr", SYS_ACC)
{
	registerNotify("init", [this](const auto&) { UpdateToFile(); });
	registerNotify("regTime");
	registerNotify("regLoginInfo", [this](const auto& reply) { regLoginInfoResp(reply.extra); });

	OpenService =
		LocalDB.GetBlobObj("SELECT data FROM Tbl_OpenServiceInfo WHERE ID = 1;").value["OpenService"].whole();
}

void accInfoMgr::ClientRegistInfo()
{
	basicInfo& basic = player.mBasicInfo;
	if (basic.unit.PlayerFlag & PF_ClientInfo)
		return;
	unit.RegistTime = wallSeconds();
	if (&player.client != &g_LocalClient)
		sendServer("regTime", unit.RegistTime);
	basic.unit.PlayerFlag |= PF_ClientInfo;
	basic.UpdateToFile();
	UpdateToFile();
}

void accInfoMgr::regLoginInfoResp(const Value& extra)
{
	ShowVersion = extra[0].whole();
	ResVersion = extra[1].whole();
	OpenService = extra[2].whole();
	LocalDB.SaveBlobObj("INSERT OR REPLACE INTO Tbl_OpenServiceInfo(ID, data) VALUES(1, ?);",
		Value::Record{{"OpenService", OpenService}});
}
