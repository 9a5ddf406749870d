// What the lucky draw and the festival have in common: a prize that is drawn here,
// and paid for with a shared picture.
#pragma once

#include "rules/shop/rewards.h"
#include "runtime/ui/sharing.h"

#include <functional>
#include <string>

std::string prizeName(const Reward& prize); // gold or one item
bool lastsOneDay(const Reward& prize);
void flyPrizeIn(const Reward& prize); // only over the map

// The player is told how the share went. `shared` comes also when the screen has gone meanwhile, but not for
// another player.
void shareToClaim(const Share& share, std::function<void()> shared);

bool isEventStillOpen(int event); // else the player is told that it is over
