// Which layers a match hits, on its own cells and beside them.
#pragma once

#include "board/board.h"

#include <set>

// What one resolve pass has done already, shared by all of its matches.
struct PassClaims
{
	Grid<matchAction*> owner{}; // the match that holds the cell's `subAction`
	std::set<int> hitRegister;  // one hit a layer: 100 x cell key + layer code, or a monster's code alone
};

void updateBarriers(pCombat& board, matchAction& action, PassClaims& claims);

// Queues every cell's part, counts pieces and layers for the goals, and opens cells that were kept shut.
void calculateDestoryBarrier(pCombat& board, destroySet& pass, const PassClaims& claims);
