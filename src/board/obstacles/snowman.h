// A snowman stands on two by two cells. When all four quarters are hit it shatters,
// and clears what lies around.
#pragma once

#include "board/board.h"
#include "board/field.h"
#include "board/obstacles/block.h"
#include "board/turn_end.h"
#include "board/view.h"

struct Snowman // one of his quarters
{
	int subType = 0;         // `anchor_part`, or another
	int index = 0;           // which quarter, from 1
	int state = 0;           // 0 whole, 1 hit
	int lastState = 0;       // as his last turn left it
	int count = 0;           // the anchor: his hits ...
	std::vector<int> points; // ... and the cells that they strike first
};

LayerInfo readSnowman(const Field& field);
HitResult hitSnowman(Layer& quarter);
void processElementSnowMan(pCombat& board, NextPhase next);
void checkSnowmen(const Field& layers, const MapRecord& level); // each has its four quarters

// --- What it asks of the view.
double breakSnowmanQuarter(Layer& anchor, Cell quarter); // gives the seconds that it takes

// It leaps and comes down; the first of those that go together shakes the screen and snows on its targets.
void playSnowManDestroyBarrierAnimation(
	const LayerPtr& anchor, const std::vector<Cell>& targets, bool first, Done landed);
