// When everything rests: special pieces that still have to fire, new runs, then the obstacles' own moves in
// their fixed order, and at last the player's turn again, or the end of the level.
#pragma once

#include "board/board.h"

#include <functional>

void animationActionEnd(pCombat& board);   // all has cleared and fallen: goes on, or ends the turn
void checkMatrixbeforeEnd(pCombat& board); // the phases have left nothing: the turn ends
void FillElementsFinished(pCombat& board); // the player's turn again; with the goal met, the bonus time
bool areMovesUsed(const pCombat& board);   // all, free ones included; never on a level against time

// Makes sure that there is a move, with a reshuffle if need be; then goes on.
void routeTipClock(pCombat& board, std::function<void()> then = nullptr);

// The obstacle phases. A phase ends by calling `next` once, now or later, or by starting a resolve pass
// instead: the chain then begins anew when that pass has ended.
using NextPhase = std::function<void()>;
using ObstaclePhase = void (*)(pCombat& board, NextPhase next);

// True once a move, and never after a booster. It is asked before looking whether the phase's creature is
// there: one that a flip door lets out later in the move waits for the next one.
bool takesTurnOfMove(pCombat& board, const char* phase);

// How most phases end: what they have left is resolved. If there is nothing, `next` is called.
void resolveRunsOr(pCombat& board, NextPhase next);         // runs
void resolveRunsAndHolesOr(pCombat& board, NextPhase next); // runs, then holes
void resolveHolesOr(pCombat& board, NextPhase next);        // what waits in `cacheTable`, and holes
