// What surrounds the pieces and stays: the rim around the playing area, fences, portals, the marks where toys
// come and go, and the light along the edge when something great happens.
#pragma once

// Lays the ground and the rim of the present level into the board container, under the board layer.
void mosaicMap();

void pveAroundEffect(); // the edge shines for a won level
void removeBombGlow();  // takes off the light that two colour bombs have lit there
