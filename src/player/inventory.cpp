#include "player/inventory.h"

packageMgr::packageMgr(PlayerAbstract& owner) : NetMultiUnit(owner, "mPackageMgr", SYS_PACKAGE)
{
	registerNotify("init", [this](const auto&) { UpdateToFile(); });
}

void packageMgr::onRookieLogin()
{
	UpdateToFile();
}
