// What a player has won flies to its counter: the stars of a level and its rewards, coins and gold in
// showers, boosters one after the other.
#pragma once

#include <functional>

void takeNewStars(); // as a visit to the map begins
bool isThirdStarNew();

// What the level just left has newly brought is shown once, by these two. Each goes straight on when it has
// nothing to show.
void flyNewStars(std::function<void()> done);      // a third star, with all that it brings along
void featureAnimation(std::function<void()> done); // a win that has saved a friend leads to the rescue's list
