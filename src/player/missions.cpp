#include "player/missions.h"

missionMgr::missionMgr(PlayerAbstract& owner) : NetMultiUnit(owner, "mMissionMgr", SYS_MISSION)
{
	registerNotify("init", [this](const auto&) { UpdateToFile(); });
}

void missionMgr::onRookieLogin()
{
	UpdateToFile();
}
