// The tables that game and server share: what items are, what a gate asks for, what a block of levels gives.
// They lie in assets/tables/, one JSON file each, and are read when they are first asked for.
#pragma once

#include <cstdint>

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
