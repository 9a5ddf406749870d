// A shell holds its piece in place, and shuts and opens with every counted move. While it is shut the piece
// joins no match.
#pragma once

#include "board/board.h"
#include "board/turn_end.h"

struct Shells
{
	int shellStep = 0; // the move at which they last turned
};

void processShell(pCombat& board, NextPhase next);

// --- What it asks of the view.
void playShellTurn(nodeInfo& shell); // it has just shut or opened
