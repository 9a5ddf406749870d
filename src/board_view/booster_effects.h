// Boosters on the board: how those arrive that were chosen before the level, and the refusal of one that
// cannot be used now.
#pragma once

#include "board/view.h"
#include "engine/node.h"

// A booster that was chosen before the level takes effect; `icon` is its picture, which plays "UseItme" over
// the board and goes. `slot` counts from 1. A reshuffle flies to the booster bar, where `stored` grants it.
void pveItemOnitAnimation(int item, Node& icon, int slot, Done stored);

void pveCannotUseItem();
