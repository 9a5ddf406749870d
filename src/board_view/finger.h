// The finger on the board: which cell it means, and how the pieces answer it. Points lie on the board layer.
#pragma once

#include "board/board.h"
#include "engine/geometry.h"

// The tapped piece when it may be chosen. A booster that waits for its target strikes
// instead, and gives none.
nodeInfo* getTargetOne(float x, float y);

Rect touchArea(Cell cell); // where a touch means this cell

// The neighbour towards which the finger has moved, when the two may change places.
nodeInfo* getNextNodeInfoByTouchPoint(const nodeInfo& chosen, float x, float y);

// The marker settles on the chosen piece, and its neighbours look up.
void PveChooseElementAnimate(nodeInfo& cell);
void dropChosenPiece(); // none is chosen any more

// While it is dragged a piece leans after the finger; it sits up again when the finger lets go.
void leanPiece(nodeInfo& cell, float x, float y);
void straightenPiece(nodeInfo& cell);
