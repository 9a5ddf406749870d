// With `./play --debug` the board is kept as it was before the last move.
// Only then can the undo booster be pressed.
#pragma once

#include "board/attempt.h"
#include "board/board.h"

struct TimeBack
{
	Grid<PieceDetails> preNextNodes;
	pbufferData prebuffData;
	std::vector<GoalRecord> pCRecords;
	int PVEScore = 0;
};

// Called while the player's view of the board has not moved yet.
void recordCurrentStepInfo(pCombat& board);
