#include "player/friends.h"

socialMgr::socialMgr(PlayerAbstract& owner) : NetMultiUnit(owner, "mSocialMgr", SYS_SOCIAL)
{
	registerNotify("init", [this](const auto&) { UpdateToFile(); });
}

void socialMgr::onRookieLogin()
{
	UpdateToFile();
}
