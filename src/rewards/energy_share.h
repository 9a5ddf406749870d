// Who shares the game's picture gets energy for it, once a day.
#pragma once

void loadEnergyShare();
