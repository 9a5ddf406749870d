// The few facts about the player that modules below `player/` need. `player/` defines these functions.
#pragma once

#include <optional>

struct PlayerEnergy
{
	int stamina;
	int seconds_to_next; // until there is one more
};
std::optional<PlayerEnergy> playerEnergy(); // none without a player, and while levels cost none
bool areLevelsFree();                       // a free hour runs: they cost no energy, and bring none

int getFirstMaxMapID(); // the highest open level
