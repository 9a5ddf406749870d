// What the map and its events ask for and give, as game and server both know it.
#pragma once

#include "rules/shop/rewards.h"

#include <string>
#include <vector>

// A chapter gate stands behind its level. It opens for enough stars, for a price, with friends, or by itself
// after a wait.
struct GateRow
{
	std::int64_t star = 0;
	std::int64_t lockTime = 0; // seconds
	bool needLockTime = false; // clearing the level starts the wait
};
const GateRow* MapLockConf(std::int64_t level); // none when no gate stands there

// For the key levels of a block of forty, under the block's last level.
struct BlockReward
{
	std::int64_t itemId = 0;
	std::int64_t itemCount = 0;
};
const BlockReward* MapRewardWithKey(std::int64_t level);

// A day of the rescue chain: the level to pass before it ends, and what that is worth.
struct RescueMission
{
	std::int64_t id = 0;
	std::int64_t target = 0;
	std::int64_t star = 0; // asked for
	Reward reward = {};
	std::int64_t price = 0;            // gold for a second chance
	int des = 0;                       // text that describes the day
	std::vector<ItemCount> wards = {}; // the two rewards that the screen shows; id 0 is coins
};
const std::vector<RescueMission>& RescueConf(); // day by day

// The festival's draw.
struct FestivalPrize
{
	int last_roll = 0;     // of the rolls from 1 to 10000 that win it
	std::string name = {}; // a frame of art
	Reward reward = {};
};
const std::vector<FestivalPrize>& SpringFestivalReward();
