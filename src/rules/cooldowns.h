// Cooldown records: things that happened and count for a while (see player/goods/cooldowns.h). The game and
// its server create and read them by these functions.
#pragma once

#include "rules/protocol/records.h"

constexpr int COOLDOWN_DAY = 3;  // ends at a midnight
constexpr int COOLDOWN_SEC = 5;  // ends after seconds
constexpr int COOLDOWN_INFI = 6; // never ends

// `length` in days or seconds. With a start of its own, the record stays after its end.
CooldownRecord newCooldown(
	std::int64_t id, int kind, std::int64_t length, std::int64_t start, std::int64_t now);
CooldownRecord dailyCooldown(std::int64_t id, std::int64_t now);     // until midnight
CooldownRecord permanentCooldown(std::int64_t id, std::int64_t now); // for ever

// What counts for a day at most has also ended if it began more than a day from now: the clock was wrong then.
// Memberships and all that lasts longer stay.
bool hasEnded(const CooldownRecord& record, std::int64_t time);
bool isRunning(const Records<CooldownRecord>& records, std::int64_t id, std::int64_t time);

// Adds `fresh`. False, and nothing has changed, while a record with its id still runs.
bool beginCooldown(Records<CooldownRecord>& records, const CooldownRecord& fresh);
// The record with this id that still runs; else `fresh`, which is added.
CooldownRecord& runningCooldown(Records<CooldownRecord>& records, const CooldownRecord& fresh);

// The midnight that began the day whose records count at this time. In the first second after midnight that is
// still yesterday: a player who asks then for what comes once a day gets nothing.
std::int64_t dayOfRecords(std::int64_t time);

// 303 and 6660 give 3036660.
std::int64_t composedCooldown(std::int64_t base, std::int64_t number);
