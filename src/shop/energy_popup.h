// How much energy the player has, when more comes, and the ways to have it now: three items, and a refill for
// gold. Who came because a level could not start goes straight there once it is enough.
#pragma once

void loadEnergyPopup();

bool hasRoomForEnergy(); // if not, the player is told why
