// The pictures of what lies on the cells besides the pieces: ice, crates, mud, fences, monsters, doors.
#pragma once

#include "board/layers.h"
#include "board/records.h"

// One hit on a layer, as the player sees it. Gives the seconds after which the board goes on.
double showLayerHit(const layerHit& hit);

// Something has struck a cell: a storm, a monster.
void pveRandomParticleEffect(Cell cell);
