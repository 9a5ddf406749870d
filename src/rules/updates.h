// What the game and its server agree on about versions: how an app is numbered, and what updating brings.
#pragma once

#include "rules/shop/items.h"
#include "rules/shop/rewards.h"

#include <cstdint>

constexpr std::int64_t first_version = 100'000'000; // 1.0.0.0
constexpr std::int64_t last_version = 999'999'999;

// A reward is paid once for each a.b of a version a.b.c.d.
constexpr std::int64_t rewardedVersion(std::int64_t version)
{
	return version / 1'000'000;
}

// The app that comes with the version a.b.c.d calls itself "2.a.b.c", which reads as the number 2abc.
constexpr std::int64_t appVersionOf(std::int64_t version)
{
	return 2000 + version / 100'000'000 * 100 + version / 1'000'000 % 100 * 10 + version / 1000 % 1000;
}

inline const Reward version_reward{.items = {{STAMINA_ITEM_5, 1}}}; // for a downloaded update
inline const Reward update_award{
	.items = {{reshuffle_item, 1}, {hammer_item, 1}, {STAMINA_ITEM_FULL, 1}}}; // for a new app
