// Two neighbours change places: is it a move, and what does it set off?
#pragma once

#include "board/board.h"

// The whole exchange: tests it, shows it (there and back when it is no move), counts and resolves it. With
// the free swap armed, any two pieces that differ may change places. False when it was no move. The caller
// has asked whether the player may touch the board.
bool exchangePieces(pCombat& board, Cell selected, Cell target);

// Whether these two cells are neighbours that no fence separates.
bool areNeighbours(const pCombat& board, Cell first, Cell second);

// The test itself. The two codes have changed places already; what the swap sets off waits in `cacheTable`.
bool EliminateElementChange(pCombat& board, Cell one, Cell other);

// The full energy cell of the star battle strikes the whole board at once.
void clearScreen5T5(pCombat& board);
