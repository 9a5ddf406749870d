// From the start button to the battle screen. The start is booked first, which takes energy and pays for the
// boosters; what is missing for it is said, and the panel stays as it is.
#pragma once

#include "player/level_records.h"

void loadLevelStart();

// False when the start was refused; then the player has been told why.
bool bookLevelStart(const LevelStart& start);
