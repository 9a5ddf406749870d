// Counts a move and resolves what waits in `cacheTable`: matches clear and hit, and the board refills. The
// codes (`array`) change at once; `animation.cpp` then plays it, and the cells' records (`cells`) follow.
#pragma once

#include "board/board.h"

#include <functional>

void changeElementToElim(pCombat& board);  // the player's move counts, and resolves
void enterEliminateAction(pCombat& board); // a booster: resolves without counting

// One whole pass. False when there was nothing to clear and nothing to fill: the board is as it was.
// `before_refill` runs when the matches are resolved and the holes are still there.
bool eliminateAllCryStalNodeInfos(pCombat& board, const std::function<void()>& before_refill = nullptr);

// Its first part; the others are in `refill.h`. The firing at the end of a level stops between them.
destroySet& convertAndHit(pCombat& board);
