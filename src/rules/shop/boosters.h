// The prices of the three boosters before a level. The game and its server both compute them here.
#pragma once

#include "rules/protocol/records.h"
#include "rules/shop/booster_prices.h"

#include <array>

// One slot of the panel, as the player leaves it.
struct BoosterWish
{
	std::int64_t count = 0; // only eggs come in numbers
	bool as_member = false; // would take the day's free use
	bool in_lesson = false; // the level's lesson is still to be learned
};

struct BoosterPrice
{
	bool chosen = false;
	std::int64_t cost = 0;
	bool free_for_member = false;
};

struct BoosterBill
{
	std::array<BoosterPrice, 3> slots;

	std::int64_t gold() const { return slots[0].cost; }
	std::int64_t money() const { return slots[1].cost + slots[2].cost; }
};

BoosterBill priceBoosters(const Records<CooldownRecord>& cooldowns, std::int64_t level,
	const std::array<BoosterWish, 3>& wishes, std::int64_t time);

// For a level that has started: a refused start leaves a member the day's free boosters.
void useUpFreeBoosters(Records<CooldownRecord>& cooldowns, const BoosterBill& bill, std::int64_t time);
