// The road's boss loses a drop of blood with every monster that falls, and shoots at the board every few
// moves. Its death brings free moves; after them comes a stronger one.
#pragma once

#include "board/board.h"
#include "board/view.h"

void createBigRoadMonster(pCombat& board);
void attackIfDue(pCombat& board, Done done);
void defeatRoadBoss(pCombat& board, Done done); // its death, the free moves, their banner

// --- What it asks of the view.

void showRewardcoinTip(Done done);
void playBossSwallow(const nodeInfo& piece, Done swallowed); // the piece whirls into the boss, 0.5 s
