#include "player/level_records.h"

#include "rules/define.h"

mapMgr::mapMgr(PlayerAbstract& owner) : NetMultiUnit(owner, "mMapMgr", SYS_MAP)
{
	registerNotify("init", [this](const auto&) { UpdateToFile(); });
}

void mapMgr::onRookieLogin()
{
	addUnit({.mapId = MIN_MAPID});
	UpdateToFile();
}
