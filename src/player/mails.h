// The player's mail: requests, gifts and letters, as the server reports them.
#pragma once

#include "player/unit.h"

class mailMgr : public NetMultiUnit<MailRecord>
{
public:
	explicit mailMgr(PlayerAbstract& owner);

	void onRookieLogin();
};
