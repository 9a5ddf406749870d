// What other modules call of the payments. `payments/` defines it.
#pragma once

#include "core/lifetime.h"
#include "core/value.h"

#include <functional>
#include <string>

// What a purchase is for, where its buy index does not say it all.
constexpr const char* for_newbie_pack = "xinshou"; // with the smallest gold pack
constexpr const char* for_item_in_level = "InGameBuy";
inline std::int64_t autoBuyItemID = 0; // with that: bought as soon as the gold has come

// Starts a purchase for real money on Android. `payments/` tells the player how it ends; when the goods have
// come, the slots of player/goods/basic_slots.h and player/goods/inventory.h run.
void buyTheDiamond(std::int64_t index, const std::string& cpInfo, int pay_type);
void requestTrueMoneyResult(); // of a payment that no answer has come to

// The publishing platform's purchase for which the player chooses how to pay: buy index, price, product name,
// pay type, player. Empty when there is none.
inline Value::List PaymentInfo;

// A phone pauses the game while it asks for money. On the desktop the game runs on, so timers that would cost
// the player something wait while the cash desk is open.
bool isCashDeskOpen();
void afterTimeInGame(double seconds, const Lifetime& owner, std::function<void()> step);
