// Energy grows by one point every eight minutes until it is full. No timer counts it up: it is computed from
// a stored amount and its time. The game and its server both compute it here.
#pragma once

#include "rules/protocol/records.h"

constexpr std::int64_t STAMINA_RECV_TIME = 480; // seconds for one point
constexpr std::int64_t NEW_PLAYER_STAMINA = 30;

struct Energy
{
	std::int64_t stamina;
	std::int64_t tick_base; // the next point is there STAMINA_RECV_TIME after this
};

std::int64_t maxStamina(const BasicRecord& record);

// The device's clock ran ahead, and has been put right. Energy must not stay locked until the wrong date comes:
// - A stored time that lies further ahead than a full refill takes becomes the present time.
// - While the clock ran ahead, energy grew that is not there by the right time. If the player has spent it, he
//   would now have less than 0: he has 0, and it grows from now on.
// What he lacks is only waited for if it grows back within an hour. The clocks of game and server may differ
// by as much: without the wait, a server whose clock is behind would give energy each time that it looks.
// True when the record has changed.
bool mendEnergyClock(BasicRecord& record, std::int64_t time);

// The energy at this time, never below 0. May update the record's stored time, and calls `mendEnergyClock`.
Energy RefreshStamina(BasicRecord& record, std::int64_t time);
// For a mere look, which leaves the record as it is. The server hears of no look: if one moved the record's
// clock, the two sides would count differently once the device's clock is set back.
Energy energyOf(BasicRecord record, std::int64_t time);

// False when there is too little. What comes in is added to what is shown at this time. Only `force` raises
// energy above the cap; the excess stays until it is spent.
bool changeStamina(BasicRecord& record, std::int64_t amount, std::int64_t time, bool force = false);
