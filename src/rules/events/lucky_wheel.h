// The lucky wheel's eight prizes, and what a member's daily turn at it brings.
#pragma once

#include "rules/shop/items.h"
#include "rules/shop/rewards.h"

#include <array>
#include <vector>

constexpr int prize_of_coins = 1; // every other prize is an item
constexpr int prize_of_gold = 2;

struct WheelSector
{
	int prize;
	float angle; // the wheel's rotation that shows this prize
	int chance;  // of a hundred
};
constexpr std::array<WheelSector, 8> wheel_sectors = {{
	{STAMINA_ITEM_5, 0, 22},
	{ENERGY_ITEM, 45, 4},
	{wand_item, 90, 12},
	{free_swap_item, 135, 15},
	{reshuffle_item, 180, 20},
	{hammer_item, 225, 13},
	{prize_of_coins, 270, 2},
	{prize_of_gold, 315, 12},
}};

constexpr std::int64_t wheel_coins = 88888;
constexpr std::int64_t members_gold = 5;   // every day, wherever the wheel stops
constexpr std::int64_t members_energy = 5; // likewise, and beyond the cap

// One prize for each turn of the wheel. The gold is given anyway, so landing on it brings another turn.
std::vector<int> drawMembersPrizes();
Reward membersReward(const std::vector<int>& prizes);
