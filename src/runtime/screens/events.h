// What other rooms ask of the events. `events/` defines it.
#pragma once

#include <functional>

void gui20Init(std::function<void()> closed);        // the rescue screen
bool showRescueGuider(std::function<void()> closed); // explains it; false when there is nothing to explain
void showStarRewardUI();
void removeAdsShip(); // from the board, if it is still there
