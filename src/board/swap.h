// Two neighbours change places: is it a move, and what does it set off?
#pragma once

#include "board/board.h"

// All that an exchange is, from the finger to the first match: tests it, plays it there (and back when it is
// no move), counts and resolves it. With the free swap armed every exchange stands. False when it was no
// move. The caller has asked whether the player may touch the board.
bool exchangePieces(pCombat& board, Cell selected, Cell target);

// Whether these two cells are neighbours that no fence parts.
bool areNeighbours(const pCombat& board, Cell first, Cell second);

// The test itself. The two codes have changed places already; what the swap sets off waits in `cacheTable`.
bool EliminateElementChange(pCombat& board, Cell one, Cell other);

// The energy booster: every cell of the board at once.
void clearScreen5T5(pCombat& board);
