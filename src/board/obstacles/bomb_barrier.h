// An animal that carries a bomb: unless it is cleared in time, the bomb goes off and covers the cells around.
#pragma once

#include "board/board.h"
#include "board/turn_end.h"

void processBombBarrierInfo(pCombat& board, NextPhase next);

// --- What it asks of the view.
void showBombCount(nodeInfo& bomb); // it has counted down
void playBombBurst(nodeInfo& bomb); // 0.6 s later the piece is drawn anew, as a plain one
