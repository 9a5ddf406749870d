// A UFO, or sky lantern, is a toy that rises after every move. The player clears the pieces below it until it
// drops out at an exit; when it stands in its target row as its turn comes, the level is lost.
#pragma once

#include "board/board.h"
#include "board/field.h"
#include "board/turn_end.h"
#include "board/view.h"

struct UFO
{
	std::vector<int> points; // by column: the row that it makes for
};

LayerInfo readUFO(const Field& field);
void processElementUFO(pCombat& board, NextPhase next);

int rowsToTarget(const Layer& ufo); // 0 or less: it is there

void checkUFOGoal(const Field& goals, const MapRecord& level);

// --- What it asks of the view. The records hold the pieces at their new cells.
void playUFOIntro(const std::vector<LayerPtr>& ufos, Done done);        // before play starts, 2.7 s
void moveUFOToRightPlace(const std::vector<LayerPtr>& ufos, Done done); // crafts under their columns, 0.1 s
void elementUFOMoveUp(nodeInfo& ufo, Cell from);
void elementUFONormalMoveDown(nodeInfo& passed, Cell from);
void UFOHasToEnd(nodeInfo& ufo, Done gone); // 2/3 s
