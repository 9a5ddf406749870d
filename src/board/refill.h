// Fills every empty cell that may hold a piece: pieces fall, slide past what blocks them, go through portals,
// and new ones enter.
#pragma once

#include "board/board.h"

void refillModel(pCombat& board);                  // the codes change at once ...
void buildFalls(pCombat& board, destroySet& pass); // ... and the falls show it when `pass` has cleared

// Cells below this one may hold pieces from now on.
void processElementNone(pCombat& board, Cell cell);
