// The rows of buttons around the map: offers and news at the left, what is given at the right, places to go
// below, the rating beside the gear. Which of them show is decided elsewhere; here they take their places and
// close up.
#pragma once

#include "runtime/screens/world_map.h"

void resetMapButtons(); // for a new visit: only those show that always do

void showMapButtonDot(MapButton button, bool shown);
void letMapButtonCall(MapButton button, bool calls); // it wiggles now and then, or stands still
