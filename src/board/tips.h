// Praise, offers and the reshuffle, one after another.
#pragma once

#include "board/board.h"

void generateTipAction(pCombat& board, int kind, int extra = 0, std::function<void()> then = nullptr);
void doTipAnimationQueue(pCombat& board);
