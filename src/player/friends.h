// The player's friends, as the server reports them.
#pragma once

#include "player/unit.h"

class socialMgr : public NetMultiUnit<FriendRecord>
{
public:
	explicit socialMgr(PlayerAbstract& owner);

	void onRookieLogin();
};
