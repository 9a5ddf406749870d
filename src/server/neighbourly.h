// The neighbours as friends: they accept requests, help at gates and send energy, each after a delay, as
// people do. The pending favours are stored with the player.
#pragma once

#include "server/world.h"

enum class Favour // stored by number
{
	friendship = 1, // detail: 1 for a close one
	gift = 2,
	help = 3, // detail: the gate
};

void expect(PlayerData& player, std::int64_t neighbour_id, Favour favour, std::int64_t detail = 0);
bool isExpected(const PlayerData& player, std::int64_t neighbour_id, Favour favour);
void hopeForGiftBack(PlayerData& player, std::int64_t neighbour_id);

void hearFromNeighbours(PlayerData& player, World& world); // all that is due
