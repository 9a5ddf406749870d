// The seven days of the rescue chain.
#pragma once

#include "player/unit.h"

class missionMgr : public NetMultiUnit<MissionRecord>
{
public:
	explicit missionMgr(PlayerAbstract& owner);

	void onRookieLogin();
};
