// A step ball, an animal in a bubble, gives moves when it is cleared in time. It counts down with every move,
// and bursts for nothing when its count has run out. One out of an egg has no count, and waits for ever.
#pragma once

#include "board/board.h"
#include "board/turn_end.h"
#include "board/view.h"

void processBallStepInfo(pCombat& board, NextPhase next);

// --- What it asks of the view.
void showStepBallCount(nodeInfo& ball);
void PVEBombAddStepAnimation(Cell from, Done arrived); // a star brings its moves to the counter, 0.3 s
