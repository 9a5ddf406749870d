// The battle screen: built once when the game starts, kept, and furnished anew for every attempt. Opening,
// replaying and leaving all go through here, so that nothing of one attempt reaches the next.
#pragma once

#include "core/lifetime.h"
#include "engine/scene/node.h"

void loadBattleScreen(); // the module: its buttons, and no level open

Node* topBar(); // goals, meter and counters stand on it; none before the first level

// Takes pieces, goals, boosters and stars off the screen. Background, top bar and meter stay.
void clearGameViewElemenets();
bool isPopupOverBoard();
void closePopupsOverBoard(); // time or moves have run out under a shop or the booster guide

// Ends when the player leaves the battle screen, after however many attempts.
Lifetime& battleVisit();
