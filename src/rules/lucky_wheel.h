// The lucky wheel's eight prizes, and what a member's daily turn at it brings.
#pragma once

#include "rules/rewards.h"

#include <array>
#include <vector>

constexpr int prize_of_coins = 1; // every other prize is an item
constexpr int prize_of_gold = 2;

struct WheelSector
{
	int prize;
	float angle; // turned so far, the wheel shows it
	int chance;  // of a hundred
};
constexpr std::array<WheelSector, 8> wheel_sectors = {{
	{110000009, 0, 22},
	{110000011, 45, 4},
	{110000005, 90, 12},
	{110000006, 135, 15},
	{110000002, 180, 20},
	{110000003, 225, 13},
	{prize_of_coins, 270, 2},
	{prize_of_gold, 315, 12},
}};

constexpr std::int64_t wheel_coins = 88888;
constexpr std::int64_t members_gold = 5;   // every day, wherever the wheel stops
constexpr std::int64_t members_energy = 5; // likewise, and beyond the cap

// One for each turn of the wheel. Since the gold comes anyway, who lands on it turns once more.
std::vector<int> drawMembersPrizes();
Reward membersReward(const std::vector<int>& prizes);
