// A player who is stuck may skip the highest level: it counts as passed, without stars. The first skip is
// free, more are bought for gold. The game applies a skip at once, the server when the operation arrives;
// both by these functions.
#pragma once

#include "rules/levels/level_results.h"

#include <optional>

constexpr std::int64_t first_skippable_level = 1010;
constexpr std::int64_t skipped_score = 1; // marks the record of a skipped level, until it is tried again

bool isSkipped(const ReachedLevelRecord& record); // passed, but no star was won there yet

// Its `Flag1` counts the skips that are left. Created on first use, with the free skip.
CooldownRecord& skipRecord(Records<CooldownRecord>& cooldowns, std::int64_t time);

enum class SkipAnswer
{
	skipped,
	passed_before, // the player waits at a gate; no skip is spent
	none_left
};
SkipAnswer skipHighestLevel(const PlayerBooks& books, std::int64_t time);

std::optional<std::int64_t> priceOfSkips(std::int64_t count); // gold; none when there is no such pack
