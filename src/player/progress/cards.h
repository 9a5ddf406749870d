// The player's hero cards, and the line-up: the leader and the three pieces of equipment that he wears.
// What screens show of them is in card_data.h.
#pragma once

#include "player/progress/stat_set.h"
#include "player/storage/unit.h"

#include <array>
#include <optional>

class cardMgr : public NetMultiUnit<CardRecord>
{
public:
	explicit cardMgr(PlayerAbstract& owner);

	const CardRecord* onRookieLogin();          // the first card; none when the player has it already
	CardRecord* addCard(CardRecord card);       // none when the player has one of its kind
	void sendCardGetRequest(std::int64_t slot); // buys the card in this place of the collection

	enum Payment
	{
		coins = 1,
		gold = 2
	};
	// `close` takes the confirmation away when the answer is lost.
	void sendCardStuntLevelUpRequest(
		std::int64_t card, std::int64_t slot, Payment payment, std::function<void()> close = {});
	void sendCardHPMaxLevelUpRequest(
		std::int64_t card, std::int64_t slot, Payment payment, std::function<void()> close = {});

	// --- Currently unused: kept as part of the interface.

	void sendCardGetRequest_(std::int64_t slot); // `sendCardGetRequest` as a world message

	// A card is sent to a place by the river, its gain is fetched, and a further place is bought.
	void sendhangCardRequest(std::int64_t card, std::int64_t position, std::int64_t duration);
	void sendGethangPainequest(std::int64_t position);
	void sendBuyHangangquest(std::int64_t position);
};

// The line-up's stats come from four sources, each with a set of its own: the player's basic levels, the
// leader, the item in each slot, and the suit that the three items make. No stat touches the board.
class armyMgr : public NetSingleUnit<ArmyRecord>
{
public:
	static constexpr int slots = 3;               // from 1: weapon, armour, jewellery
	using Pets = std::array<std::int64_t, slots>; // the `UId` of the item in each slot; 0 for none

	explicit armyMgr(PlayerAbstract& owner);

	void onRookieLogin(const CardRecord* card);
	bool getIsCardInArmy(std::int64_t card) const { return unit.card == card; }
	Pets pets() const;
	void sendSetArmyRequest(std::int64_t card);
	void sendEquipItemRequest(bool equip, std::int64_t item);

	// --- stats (line_up_stats.cpp) ---

	void init_mod_();             // builds all sets anew; until then there are none
	std::int64_t totalCP() const; // the line-up's strength: the sum of all its stats

	// One source has changed.
	void updateArmyCardStat(std::int64_t card);
	void updateArmyItemStat(std::int64_t item);
	void updateArmySuitStat();

	// None while there is no such set.
	statSet* getBasicStatSet();
	statSet* getCardStatSet();
	statSet* getItemStatSet(int slot);

	// --- Currently unused: kept as part of the interface.
	void updateArmyBasicStat(); // nothing raises a basic level
	const Stats* getBasicStat();
	const Stats* getCardStat();
	const Stats* getItemStat(int slot);

private:
	void setCard_mod_(const ArmyRecord& old);
	void EquipItem_mod(const Pets& old);

	void addBasicAllStats();
	void addCardAllStats(const CardRecord& card);
	void addItemAllStats(int slot, const EquipmentRecord& item);
	void recountCard();
	void recountSlot(int slot);

	// These forward to a set, and return false when it does not exist.
	bool calculateBasicStat();
	bool calculateCardStat();
	bool calculateItemStat(int slot);
	bool addBasicStat(std::string_view group, std::int64_t stat, int count, bool calculate);
	bool addCardStat(std::string_view group, std::int64_t stat, int count, bool calculate);
	bool addItemStat(int slot, std::string_view group, std::int64_t stat, int count, bool calculate);
	bool addSuitStat(std::string_view group, std::int64_t stat, int count, bool calculate);
	bool removeBasicStatGroup(std::string_view group, bool calculate);
	bool removeCardStatGroup(std::string_view group, bool calculate);
	bool removeItemStatGroup(int slot, std::string_view group, bool calculate);
	bool removeSuitStatGroup(std::string_view group, bool calculate);

	std::optional<statSet> basicStat;
	std::optional<statSet> cardStat;
	std::array<std::optional<statSet>, slots> itemStat;
	std::optional<statSet> suitStat;
};
