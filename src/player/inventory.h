// What the player owns: boosters, energy, keys. Of each item there can be copies for good, copies that last
// for the level in play, and one that lapses after 24 hours. Item ids have nine digits; an id plus 100 names
// a copy for one level, plus 200 one for 24 hours.
#pragma once

#include "core/callback_slot.h"
#include "player/unit.h"

#include <optional>
#include <string>

constexpr int STAMINA_ITEM_1 = 110000008;    // one point of energy
constexpr int STAMINA_ITEM_5 = 110000009;    // five
constexpr int STAMINA_ITEM_FULL = 110000010; // all of it
constexpr int ENERGY_ITEM = 110000011;       // counts double in the weekday activity

constexpr int one_level_copy = 100;
constexpr int one_day_copy = 200;

// What the lucky draw gives.
struct ActivityPrize
{
	std::int64_t gold = 0;
	std::int64_t item = 0; // 0 for none; mostly a copy for 24 hours
	std::int64_t count = 0;
	std::string label;
};

class packageMgr : public NetMultiUnit<ItemRecord>
{
public:
	explicit packageMgr(PlayerAbstract& owner);

	void onRookieLogin() { UpdateToFile(); }

	// These do not mark the unit as changed: whoever gives several things marks it once.
	void addItem(std::int64_t id, std::int64_t count);
	void addTempItem(std::int64_t temp_id, std::int64_t count);
	void addLimitItem(std::int64_t limit_id, std::int64_t count);
	void clearTempItem(); // the level is over

	std::int64_t getItemCount(std::int64_t id); // drops a copy whose 24 hours are over
	std::int64_t getTempItemCount(std::int64_t id);
	std::int64_t getLimitItemCount(std::int64_t id); // 1 while there is a 24-hour copy

	// Spends one copy, whatever `count` says: those for one level first, and without telling anyone.
	void UseItem(std::int64_t id, std::int64_t count = 1);
	void useItemEnergy(); // the charge that boosters fill in the weekday activity

	// --- buying and being given (purchases.cpp). False when there is too little gold or nothing to buy. ---
	void BuyGoods(std::int64_t mall_row, std::int64_t count, bool single = false); // the server decides
	void buyClientPay_mode(std::int64_t mall_row, std::int64_t count,
						   std::optional<int> discount = {}); // paid
	bool buyItemInGame(std::int64_t item, std::int64_t count = 1, bool discount = false);
	bool buyItemInGame_NEW(std::int64_t item, int mode); // 1: one piece; else a pack
	bool buygift(std::int64_t gift, std::int64_t count = 1);
	void buySupergift(std::int64_t item, std::int64_t count = 1); // paid
	void BuyLimitTimeGoods(std::int64_t pack);                    // paid, while its sale runs
	void getActivityGift(const ActivityPrize& prize, int number);

private:
	void buy_mode(const Reply<ItemRecord>& reply);
	void sundayRule(std::int64_t item, std::int64_t count);
	bool payGold(std::int64_t price);
	void deleteLimitItem(ItemRecord& item);
	bool clientUseItemCount(std::int64_t id); // true when a lapsed copy was found and dropped
	void countForActivity(std::int64_t id, std::int64_t count);
};

extern CallbackSlot<std::int64_t, std::int64_t> usePropCallback; // item, count; whoever shows items
