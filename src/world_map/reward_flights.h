// What a player has won flies to its counter: the stars of a level and its rewards, coins and gold in
// showers, boosters one after the other.
#pragma once

#include <functional>

// What the level just left has newly brought is shown once, by the two functions below. Each goes straight on
// when it has nothing to show.
void takeNewStars(); // as a visit to the map begins
bool isThirdStarNew();
bool hasResultToShow();

// A third star brings along the level's other new ones, its energy and its coins.
void flyNewStars(std::function<void()> done);
// The first win of a level with a rescue mission leads to the rescue screen.
void featureAnimation(std::function<void()> done);
