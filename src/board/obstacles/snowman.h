// A snowman stands on two by two cells. When all four quarters are hit it shatters,
// and clears what lies around.
#pragma once

#include "board/board.h"
#include "board/field.h"
#include "board/obstacles/block.h"
#include "board/turn_end.h"
#include "board/view.h"

void processElementSnowMan(pCombat& board, NextPhase next);

void readSnowman(const Field& field, LayerInfo& info);
HitResult hitSnowman(Layer& quarter);
void checkSnowmen(const Field& layers, const MapRecord& level); // each has its four quarters

// --- What it asks of the view.
double breakSnowmanQuarter(Layer& anchor, Cell quarter); // gives the seconds that it takes

// It leaps and comes down; the first of those that go together shakes the screen and snows on its targets.
void playSnowManDestroyBarrierAnimation(
	const LayerPtr& anchor, const std::vector<Cell>& targets, bool first, Done landed);
