// Plays resolved matches and falls in order: a cell never begins something new while it is still at the last.
// When everything rests, the turn ends.
#pragma once

#include "board/board.h"

// Queues a set, if one is given, and starts whatever may start.
void pushAniToManageQueue(pCombat& board, destroySet* set = nullptr);

// Queues a piece's fall on its column and on both of its cells.
void pushColQueueAction(pCombat& board, fallAction& fall, int column);

void playElminiateSound(pCombat& board);

// Whether this level works out all shots of its firing pieces before it shows them.
bool isPlannedFirst(const pCombat& board);
