// Jumpers sit on a piece, which can then be neither matched nor swapped, and hop to a neighbour whenever the
// board has come to rest. A splitting jumper survives its hit, and becomes two plain ones at its next turn.
#pragma once

#include "board/board.h"
#include "board/turn_end.h"
#include "board/view.h"

struct SplittingJumper
{
	bool isSeparate = false; // hit: it comes apart at its next turn
	bool hasCounted = false; // for the goal
};

HitResult hitSplittingJumper(Layer& layer);
void processJumperMonsters(pCombat& board, NextPhase next);

bool checkJumperMonster(const pCombat& board, Cell from, Cell to, CellSet taken); // it may hop there

// True only once: a splitting jumper counts for its goal once, however often it is hit before it splits.
bool claimSplitterForGoal(Layer& splitter);

// --- What it asks of the view.
void pveJumperMonstersAnimation(const std::vector<LayerPtr>& hops, Done done); // to their new cells, 0.6 s
void playJumperSwelling(const LayerPtr& splitter, Done done);
void playJumperSplit(Layer& splitter, Direction towards, Done done);
