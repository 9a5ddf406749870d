// The rows of buttons around the map: offers and news at the left, what is given at the right, places to go
// below, the rating beside the gear. Here they take their places and close up. What they open stands in
// side_menu.cpp, which of them show mostly in badges.cpp, and their dots and the bubble in bubbles.cpp.
//
// A new one takes a name in `MapButton`, a row in the table of edge.cpp, and a node in the layout Gui27.
#pragma once

#include "runtime/screens/world_map.h"

void resetMapButtons(); // for a new visit: only those show that always do

void showMapButtonDot(MapButton button, bool shown);
void letMapButtonCall(MapButton button, bool calls); // it wiggles now and then, or stands still
