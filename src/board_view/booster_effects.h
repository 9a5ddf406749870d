// Boosters on the board: how those arrive that were chosen before the level, and the refusal of one that
// cannot be used now.
#pragma once

#include "board/view.h"
#include "engine/scene/node.h"

// A booster that was chosen before the level takes effect; `icon` is its picture, which plays "UseItme" over
// the board and goes. `slot` counts from 1. A reshuffle flies to the booster bar, where `stored` grants it.
void pveItemOnitAnimation(int item, Node& icon, int slot, Done stored);

void addGameStepAnimation(Point from, Done arrived); // for moves that don't come from the booster bar

void pveCannotUseItem();

// The energy cell of the weekday level fills from one charge to another (0 to 4), a look at a time.
void refreshEnergyAnimation(Handle<Node> cell, int old_charge, int new_charge);
