// The player's memory of the world map: a record for each level that was reached.
#pragma once

#include "player/unit.h"

class mapMgr : public NetMultiUnit<ReachedLevelRecord>
{
public:
	explicit mapMgr(PlayerAbstract& owner);

	void onRookieLogin();
};
