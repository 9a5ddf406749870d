// From the start button to the battle screen. The start is booked first, which takes energy and pays for the
// boosters; what is missing for it is said, and the panel stays as it is.
#pragma once

#include "player/progress/level_records.h"
#include "runtime/screens/world_map.h" // books the start

void loadLevelStart();
