// Guards against presses that nobody meant. A button that takes gold, coins, money or a gift code, or that gives
// up a level, "rests", which means that it is pale and takes no press,
// - for half a second after it has appeared where the player last pressed, whatever has brought it there: the
//   second click of two never buys;
// - for half a second after it has appeared anywhere on a popup that no press of a button has opened: when the
//   moves run out, the next swap may be under way already;
// - for half a second after a popup with buttons has vanished above it by itself: the player's next touch may have
//   been meant for one of those;
// - for another half second after each press that it has ignored: this is what makes people press again;
// - from its press until the result has been shown or the overlay has ended (`areScreensHeld`), and for at
//   least half a second.
// While a level is played, a swipe presses no such button either: it was meant for the board below.
// No other button rests, and none during a lesson.
#pragma once

#include "runtime/names.h"

#include <cstdint>
#include <functional>
#include <string_view>
#include <utility>

class Node;

// In place of `declareVar`, for the handler of such a button. Where only some of the handler's buttons cost
// something, or only at times, `costs` tells by the button's tag.
void declarePurchase(std::string_view name, ButtonHandler handler, std::function<bool(int tag)> costs = {});
void declarePurchase(
	std::string_view name, std::function<void()> handler, std::function<bool(int tag)> costs = {});

void guardPurchase(Button& button);    // for layouts: with every new button, once it has its handler
void popupOpens(Node& popup);          // for popups, with each that opens
void popupVanishes(const Node& popup); // and with each that is taken off at once

bool isResting(const Button& button);

std::pair<std::int64_t, std::int64_t> goldAndCoins(); // defined by `player/`
