// What an offer brings, laid out piece by piece from the very table that grants it.
#pragma once

#include "rules/shop/rewards.h"
#include "runtime/ui/popup.h"

// Fills the offer's member "goods". `stamina` is a new limit of energy; 0 for none.
void showGoods(const Popup& offer, const Reward& reward, std::int64_t stamina = 0);
