// The world map: the river with all its levels, the player's boat, and the buttons that lead everywhere else.
// The game comes here after the login and after every level.
#pragma once

#include "core/lifetime.h"

void loadWorldMap(); // the module: all buttons of the map

// From coming to the map until leaving it: what the map delays belongs to this.
Lifetime& mapVisit();

bool isMapCovered(); // by a popup

void noteThatPlayerActs(); // a boat that is under way won't open its level's panel when it arrives

// The map is ready: its buttons work and its counters follow. Can come more than once in a visit.
void gui27OnintLastCallBack();
