#include "player/activities.h"

actMgr::actMgr(PlayerAbstract& owner) : NetMultiUnit(owner, "mActMgr", SYS_ACTIVITY)
{
	registerNotify("init", [this](const auto&) { UpdateToFile(); });
}

void actMgr::onRookieLogin()
{
	UpdateToFile();
}
