// What the player has, in sight above a shop. It lies exactly on the map's own bar, so whatever flies to a
// counter lands on it, and it follows every change by itself.
#pragma once

#include "runtime/screens/shop.h"
#include "runtime/ui/popup.h"

class packageMgr;

packageMgr& inventory(); // of the player who plays
std::string inBaht(std::int64_t price);
void sayGoldIsShort();

// On a "Shop_crossed_out". Its line is as long as the number.
void crossOut(const Node& card, std::string_view name, std::int64_t number);
