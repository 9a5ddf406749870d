// Which swaps would make a match, the best first: the idle hint, and whether the board still has a move.
#pragma once

#include "board/board.h"

void FindOne(pCombat& board);         // rebuilds `IntelliTable` and `InteliGroup`
void clearIntelligen(pCombat& board); // forgets every move

// --- Currently unused: kept as part of the interface.

// What a key of `IntelliTable` stands for.
struct KeyedMove
{
	int code = 0; // of the pieces that the swap matches
	Cell first, second;
};
KeyedMove GroupToValueSrcDestPoint(int key);
