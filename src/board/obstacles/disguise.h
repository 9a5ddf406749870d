// A disguised piece takes a new colour after every move, never one that makes a run. Otherwise it is a piece
// like any other.
#pragma once

#include "board/board.h"
#include "board/turn_end.h"

void processDisguise(pCombat& board, NextPhase next);

// Only plain animals wear a disguise: a stripe, a toy or a monster would lose itself with the next colour.
void dropUnfitDisguise(nodeInfo& piece);

// --- What it asks of the view.
void playDisguiseAnimation(nodeInfo& piece, int old_colour); // the new one shows after 0.4 s
