// The little that is asked about the player below the player's own room, which answers.
#pragma once

#include <optional>

struct PlayerEnergy
{
	int stamina;
	int seconds_to_next; // until there is one more
};
std::optional<PlayerEnergy> playerEnergy(); // none while nobody is in the game

int getFirstMaxMapID(); // the highest open level
