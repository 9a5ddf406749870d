// What the level just left has newly brought, which the map shows once: a third star flies up with the level's
// rewards, and for a friend who was saved the rescue's list opens.
#pragma once

#include <functional>

void takeNewStars(); // as a visit to the map begins
bool isThirdStarNew();

// Each of these goes straight on when it has nothing to show.
void flyNewStars(std::function<void()> done);      // a third star, with all that it brings along
void featureAnimation(std::function<void()> done); // a win that has saved a friend leads to the rescue's list
