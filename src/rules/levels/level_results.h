// What starting and ending a level of the map does to a player: energy and boosters are paid for, stars and
// rewards come in, the next level opens. The game applies this at once, the server when the operation
// arrives; both by these functions, with the time at which it happened.
#pragma once

#include "rules/levels/level_terms.h"
#include "rules/protocol/records.h"

#include <cstdint>

constexpr std::int64_t level_start_stamina = 5;

// References to the records of one player that levels change.
struct PlayerBooks
{
	BasicRecord& basic;
	Records<ReachedLevelRecord>& levels;
	Records<ItemRecord>& items;
	Records<CooldownRecord>& cooldowns;
};

const LevelTerms* levelTerms(std::int64_t level); // as the level's file has them; none without one

// How much a star's prize pays. A star that the player had already pays a tenth of its coins and nothing
// else. Members get 1.5 times the coins.
std::int64_t prizeAmount(const LevelReward& prize, bool is_new_star, bool is_member);

struct BookedStart
{
	std::int64_t level = 0;
	std::int64_t gold = 0; // for boosters
	std::int64_t money = 0;
	std::int64_t time = 0;
};
bool bookLevelStart(const PlayerBooks& books, const BookedStart& start); // false: nothing was taken

// With a star, or by a skip. The score alone doesn't tell: a skipped level may have been tried again since.
bool isPassed(const ReachedLevelRecord& record);

struct BookedResult
{
	std::int64_t level = 0;
	std::int64_t score = 0;
	std::int64_t time = 0;
};
struct LevelOutcome
{
	std::int64_t stars = 0;
	bool next_level_opens = false;
	bool first_pass = false; // never passed or skipped before
};
LevelOutcome bookLevelResult(const PlayerBooks& books, const LevelTerms& terms, const BookedResult& result);

std::int64_t firstClearBooster(std::int64_t level); // the item that its first star gives; 0 for none

// Opens the level after the highest one. Past a gate only by force.
bool openNextLevel(const PlayerBooks& books, std::int64_t level, std::int64_t time, bool force = false);

// For the last key level of a block of forty that was missing.
void giveKeyReward(const PlayerBooks& books, std::int64_t level, std::int64_t time);

// The wait at a gate begins anew.
void restartGateWait(Records<CooldownRecord>& cooldowns, std::int64_t level, std::int64_t time);

bool levelsCostNothing(const Records<CooldownRecord>& cooldowns, std::int64_t time); // no energy
void addFreeHours(Records<CooldownRecord>& cooldowns, std::int64_t hours, std::int64_t time);
