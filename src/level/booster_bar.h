// The boosters of a level, in a row under the board: how many the player has or what one costs, how often
// each may still be used, and which is in hand.
#pragma once

void loadBoosterBar(); // the module: its buttons

void makeBoosterBar();
void removeBoosterBar();
void setBoosterButtons(bool enabled);
void freezeBoosterBar(); // it stands still until the level is over

// Shows what is bought or given while the level is open.
void listenToPurchases();

// The extra-moves booster hides at the left end until it is recommended.
void showExtraMovesCell(bool shown);

bool canStillUse(int item); // the bar has a cell for this booster, and the level's limit is not reached
