// What the heroes' screen and the equipment's have in common.
#pragma once

#include "rules/cards/card_tables.h"
#include "runtime/ui/popup.h"

#include <functional>
#include <string>

// Fills the scene with the layout, the purse and, with `./play --debug`, a button back to the map.
// `redraw` runs whenever the player's data has changed; the line-up's stats have been counted anew by then.
void openCardsScreen(Popup& screen, std::string_view layout, Node& scene, std::function<void()> redraw);
void showStrength(const Popup& screen);

bool affords(CardPrice price);        // a player who has too little is offered more
void tellRefusal(std::int64_t error); // the server's code
void showPrice(const Popup& popup, const std::string& button, CardPrice price); // on a "Part_price_button"

std::string levelText(std::int64_t level); // "Lv.3"

void loadCardsScreenParts();
