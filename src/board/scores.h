// What matches, fired pieces and hits on obstacles are worth.
#pragma once

#include "board/board.h"

int EliminateTypeConvertToScore(int shape, int factor);
void calculateScoreByAction(pCombat& board, matchAction& action);
int calculateScoreByBarrier(layerHit& hit, const matchAction& action);
