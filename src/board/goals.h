// What a resolve pass counts for the level's goals. The counters on the screen follow when the piece or the
// layer has flown there. The goals themselves, and whether they are met, stand in `attempt.h`.
#pragma once

#include "board/board.h"

// By the first rule that fits, and by no other: beside some goals a piece never counts for its colour.
// `level.cpp` refuses what could never be met (`checkGoals`): a new kind of goal needs a look there, too.
void countClearedPiece(pCombat& board, subAction& part, int shape);
void countHit(pCombat& board, layerHit& hit);
