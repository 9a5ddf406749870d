// Who is stuck may skip the highest level: it counts as passed, without stars. The first skip is free, more
// are bought for gold. The game books it at once, its server when it hears of it; both by these functions.
#pragma once

#include "rules/level_results.h"

#include <optional>

constexpr std::int64_t first_skippable_level = 1010;
constexpr std::int64_t skipped_score = 1; // marks the record of a skipped level

// Its `Flag1` counts the skips that are left. Whoever needs it first makes it, with the free one.
CooldownRecord& skipRecord(Records<CooldownRecord>& cooldowns, std::int64_t time);

enum class SkipAnswer
{
	skipped,
	passed_before, // the player waits at a gate; no skip is spent
	none_left
};
SkipAnswer skipHighestLevel(const PlayerBooks& books, std::int64_t time);

std::optional<std::int64_t> priceOfSkips(std::int64_t count); // gold; none when there is no such pack
