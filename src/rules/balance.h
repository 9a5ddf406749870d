// The free rewards: for the daily sign-in, for stars, from friends.
#pragma once

#include "rules/shop/rewards.h"

// The thirty days of the sign-in, from 1. Nothing for any other day.
std::int64_t DailyMoney(std::int64_t day);
std::int64_t DailyGold(std::int64_t day);
std::vector<ItemCount> DailyItem(std::int64_t day);

// The last rung repeats the one before: it marks the ladder's end.
struct StarRung
{
	std::int64_t num = 0; // stars
	Reward reward = {};
};
const std::vector<StarRung>& StarReward();
const StarRung* nextStarRung(std::int64_t claimed); // none when all were claimed
bool canClaimStarRung(std::int64_t claimed, std::int64_t stars);

// --- Currently unused: kept as part of the interface.

// How many gifts of energy a day may be sent, and received, with so many friends.
std::int64_t GetGiftCountWith(std::int64_t friends);
