// What a player has won flies to its counter: the stars of a level and its rewards, coins and gold in
// showers, boosters one after the other.
#pragma once

#include <functional>

// The stars that a level has just brought, then its energy and coins.
void starMoveAnimation(int level, int stars_before, int stars, std::function<void()> done);

// After the first win of a level with a rescue mission, the rescue screen; otherwise it goes straight on.
void featureAnimation(std::function<void()> done);
