// Boosters on the board: how those arrive that were chosen before the level, and the refusal of one that
// cannot be used now.
#pragma once

#include "board/view.h"
#include "engine/scene/node.h"

// The picture of a booster that was chosen before the level appears over the board. `place` is that on the
// level panel, from 1. Then the booster takes effect, or flies to the booster bar.
void showChosenBooster(int item, int place, Done ready);
void flyChosenToBar(int place, int item, Done stored);

// For moves that don't come from the booster bar, but from a place over the board or a picture on a popup.
void addGameStepAnimation(Point from, Done arrived);
void addGameStepAnimation(const Node& on_popup, Done arrived);

void pveCannotUseItem();

// The energy cell of the star battle fills from one charge to another (0 to 4), one step after the other.
void refreshEnergyAnimation(Handle<Node> cell, int old_charge, int new_charge);
