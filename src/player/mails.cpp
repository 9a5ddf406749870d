#include "player/mails.h"

mailMgr::mailMgr(PlayerAbstract& owner) : NetMultiUnit(owner, "mMailMgr", SYS_MAIL)
{
	registerNotify("init", [this](const auto&) { UpdateToFile(); });
}

void mailMgr::onRookieLogin()
{
	UpdateToFile();
}
