// The river's neighbours: computer players, so that nobody plays alone. Nothing is stored about them. Who
// they are and how far they have come is computed from their id and the time, alike on every server.
#pragma once

#include "rules/protocol/records.h"
#include "server/person.h"

constexpr std::int64_t first_neighbour = 110'001; // real players come after the last
constexpr std::int64_t traveller_count = 300;     // they are on their way down the river
constexpr std::int64_t veteran_count = 120;       // they have passed every level, so no ranking is thin
constexpr std::int64_t neighbour_count = traveller_count + veteran_count;

constexpr bool isNeighbour(std::int64_t id)
{
	return id >= first_neighbour && id < first_neighbour + neighbour_count;
}

constexpr bool isVeteran(std::int64_t id)
{
	return isNeighbour(id) && id >= first_neighbour + traveller_count;
}

Person neighbour(std::int64_t id, std::int64_t time);
std::int64_t neighbourScore(std::int64_t id, std::int64_t level, std::int64_t time); // 0 until it is passed

// The star battle or the monster road in one week, as far as it was played by this time.
ActivityRecord neighbourEvent(std::int64_t id, std::int64_t level, std::int64_t week, std::int64_t time);

// A pseudo-random number from 0 up to 1, always the same for the same arguments.
double stableRandom(std::int64_t id, std::int64_t subject, std::int64_t occasion = 0);

// Weeks are counted from 1970, and begin on Monday at midnight.
std::int64_t weekOf(std::int64_t time);
std::int64_t weekBegins(std::int64_t week, int days_later = 0);
