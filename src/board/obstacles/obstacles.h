// Where a move meets the special obstacles. Each of these belongs to one obstacle and will be defined in its
// own file here; its turn comes in the table of phases in turn_end.cpp.
#pragma once

#include "board/board.h"

// A new layer is about to be put: its creature makes it ready.
void prepareObstacle(pCombat& board, Layer& layer);
