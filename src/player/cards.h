// The player's hero cards, and which of them is active.
#pragma once

#include "core/callback_slot.h"
#include "player/unit.h"

class cardMgr : public NetMultiUnit<CardRecord>
{
public:
	explicit cardMgr(PlayerAbstract& owner);

	const CardRecord* onRookieLogin();          // the first card; none when the player has it already
	CardRecord* addCard(CardRecord card);       // none when the player has one of its kind
	void sendCardGetRequest(std::int64_t slot); // buys the card in this place of the collection
};

class armyMgr : public NetSingleUnit<ArmyRecord>
{
public:
	explicit armyMgr(PlayerAbstract& owner);

	void onRookieLogin(const CardRecord* card);
	bool getIsCardInArmy(std::int64_t card) const { return unit.card == card; }
};

extern CallbackSlot<> getCardCallback;                  // a card was bought
extern CallbackSlot<const ArmyRecord&> setArmyCallback; // another is active now; the record as it was
