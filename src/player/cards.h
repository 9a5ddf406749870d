// The player's hero cards, and which of them is active.
#pragma once

#include "player/unit.h"

class cardMgr : public NetMultiUnit<CardRecord>
{
public:
	explicit cardMgr(PlayerAbstract& owner);

	const CardRecord* onRookieLogin();    // the first card; none when the player has it already
	CardRecord* addCard(CardRecord card); // none when the player has one of its kind
};

class armyMgr : public NetSingleUnit<ArmyRecord>
{
public:
	explicit armyMgr(PlayerAbstract& owner);

	void onRookieLogin(const CardRecord* card);
};
