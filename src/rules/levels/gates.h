// What opens the gates between the map's chapters, and what that costs. The game applies an opening at once,
// the server when the operation arrives; both by these functions, with the time at which it happened.
#pragma once

#include "rules/levels/level_results.h"
#include "rules/shop/items.h"

#include <array>

constexpr std::int64_t first_gate = 1040; // also gives a booster
constexpr std::int64_t gate_helpers = 3;  // friends who open one together
constexpr std::int64_t gate_price = 20;   // gold
inline constexpr std::array gate_gifts = {
	reshuffle_item, hammer_item, wand_item, free_swap_item, ENERGY_ITEM};

// How a chapter gate is opened; the servers know these numbers.
enum class GateKey
{
	stars = 1, // or the end of the wait
	gold = 2,
	friends = 3,    // three have helped
	ask_friends = 4 // opens nothing yet
};
enum class GateAnswer
{
	opened,
	asked,
	needs_stars,
	needs_gold,
	needs_friends,
	refused // there is no closed gate
};

struct GateOpening
{
	std::int64_t level = 0;
	GateKey key = GateKey::stars;
	std::int64_t gift = 0; // a booster, from the first gate alone
	std::int64_t platform = 0;
	std::int64_t time = 0;
};
GateAnswer openGate(const PlayerBooks& books, const GateOpening& opening); // takes nothing unless it opens

std::int64_t goldTakenAtGate(std::int64_t platform); // its price, or nothing where the game takes none

// Whether the player is waiting at this gate. A gate that is open already costs nothing more.
bool isClosedGate(const BasicRecord& basic, std::int64_t level);
std::int64_t gateWaitLeft(const Records<CooldownRecord>& cooldowns, std::int64_t time); // seconds
