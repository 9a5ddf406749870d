// Energy grows by one point every eight minutes until it is full. Nothing counts it up: it is worked out from
// what was held at some moment. The game and its server both do so, and come to the same.
#pragma once

#include "rules/records.h"

constexpr std::int64_t STAMINA_RECV_TIME = 480; // seconds for one point
constexpr std::int64_t NEW_PLAYER_STAMINA = 30;

struct Energy
{
	std::int64_t stamina;
	std::int64_t tick_base; // the next point is there STAMINA_RECV_TIME after this
};

std::int64_t maxStamina(const BasicRecord& record);

// A clock that once ran far ahead must not lock energy until that day comes: a moment further ahead than a
// full refill takes counts as now. True when the record has changed.
bool mendEnergyClock(BasicRecord& record, std::int64_t time);

// May move the moment from which the record counts, and mends it.
Energy RefreshStamina(BasicRecord& record, std::int64_t time);
// For a mere look. The server hears of none, so only bookings may move the record's clock: else the two sides
// would count differently once the device's clock is set back.
Energy energyOf(BasicRecord record, std::int64_t time);

// False when there is too little. More than the cap only by force: it stays until it is spent.
bool changeStamina(BasicRecord& record, std::int64_t amount, std::int64_t time, bool force = false);
