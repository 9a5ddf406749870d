// The energy popup: how much the player has, when more comes, and the ways to have it now: three items, and a
// refill for gold. If it opened because a level could not start, a button starts it once there is enough.
#pragma once

void loadEnergyPopup();

bool hasRoomForEnergy(); // if not, the player is told why
