// Sharing the game's picture gives energy, once a day.
#pragma once

void loadEnergyShare();
