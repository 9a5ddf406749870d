// What a resolve pass counts for the level's goals. The counters on the screen follow when the piece or the
// layer has flown there.
#pragma once

#include "board/board.h"

void countClearedPiece(pCombat& board, subAction& part, int shape); // for the first goal that it fits
void countHit(pCombat& board, layerHit& hit);
