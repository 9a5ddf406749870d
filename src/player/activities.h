// The levels of the activities.
#pragma once

#include "player/unit.h"

class actMgr : public NetMultiUnit<ActivityRecord>
{
public:
	explicit actMgr(PlayerAbstract& owner);

	void onRookieLogin();
};
