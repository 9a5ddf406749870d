// What the player owns: boosters, energy, keys. Of each item there can be copies for good, copies that last
// for the level in play, and one that lapses after 24 hours. Item ids have nine digits; an id plus 100 names
// a copy for one level, plus 200 one for 24 hours.
#pragma once

#include "core/callback_slot.h"
#include "player/unit.h"

constexpr int STAMINA_ITEM_1 = 110000008;    // one point of energy
constexpr int STAMINA_ITEM_5 = 110000009;    // five
constexpr int STAMINA_ITEM_FULL = 110000010; // all of it
constexpr int ENERGY_ITEM = 110000011;       // counts double in the weekday activity

constexpr int one_level_copy = 100;
constexpr int one_day_copy = 200;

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

private:
	void deleteLimitItem(ItemRecord& item);
	bool clientUseItemCount(std::int64_t id); // true when a lapsed copy was found and dropped
	void countForActivity(std::int64_t id, std::int64_t count);
};

extern CallbackSlot<std::int64_t, std::int64_t> usePropCallback; // item, count; whoever shows items
