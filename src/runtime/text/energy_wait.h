// How long the player has to wait until the energy is enough for a level.
#pragma once

#include <string>

int secondsUntilEnoughEnergy(); // 0 when it is enough now
std::string energyWaitLine();   // "07:59 and then you can play"; empty when it is enough now
