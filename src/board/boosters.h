// The boosters of the bar: what a press on one does, and how it works on the board.
#pragma once

#include "board/board.h"

constexpr int text_used_up = 113; // no more of this booster in this level

enum class UseAnswer
{
	taken,
	notOwned, // offer it for sale
	refused,  // not now, or a toast has said why
};

// No booster may begin meanwhile: it would work on a board that is about to change.
bool isBoosterOrSwapUnderWay(const pCombat& board);

UseAnswer checkUseItem(pCombat& board, int item);

// One that was chosen before the level takes effect as play begins: more moves, more seconds, or two special
// pieces. `place` is that on the level panel.
void useChosenBooster(pCombat& board, int item, int place);

void UseItem(pCombat& board, int item_or_kind, bool confirm = false);
bool pveCheckItemCanUse(pCombat& board, const nodeInfo& cell, int kind);

// Applies the armed booster to a cell: hammer, wand or power magic. False when it may not be used there.
bool useArmedItemOn(pCombat& board, Cell cell);

void disarmItem(pCombat& board); // the player cancels

// Five more moves, or the clock back to fifteen seconds.
void addMovesOrTime(pCombat& board);
