// What the player owns: boosters, energy, keys.
#pragma once

#include "player/unit.h"

class packageMgr : public NetMultiUnit<ItemRecord>
{
public:
	explicit packageMgr(PlayerAbstract& owner);

	void onRookieLogin();
};
