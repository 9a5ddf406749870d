// The heroes' treasury: the player draws equipment, looks through it, raises it and lets the leader wear it.
// equipment.cpp has the screen with its grid and filters, item_draw.cpp the draws, item_panel.cpp one item.
#pragma once

#include "player/progress/item_data.h"
#include "runtime/ui/popup.h"

void loadEquipment();

// --- for the screen's panels ---

void showAllItems();    // takes the filter off, and then:
void refreshTreasury(); // the draws' prices, the strength and the grid, from the player's data

void showItemTile(const Node& tile, const CommonItemData& item); // fills an "Equipment_tile"
float levelPercent(const CommonItemData& item);

// A moment at which a lesson could go on. No lesson has these steps today.
void offerLessonSteps(int step, int second_round = 0);
