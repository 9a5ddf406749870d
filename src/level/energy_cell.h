// The energy cell in the star battle's booster bar: boosters used in this event charge it, all week long,
// and a full charge clears the whole board.
#pragma once

#include "engine/geometry.h"

class Node;

void loadEnergyCell(); // its button
void addEnergyCell(Node& bar, Point place);
void listenToBoostersUsed(); // each one fills it a little, for all to see
