// What may stand, fall, slide or be swapped where: layers, fences, doors and shells are in the way.
#pragma once

#include "board/board.h"

bool checkCanbeFilled(const pCombat& board, Cell cell); // empty and open
// Whether pieces fall out of the cell and through it; `portal`: into its portal.
bool checkCanDropEliminate(const pCombat& board, Cell cell, bool portal = false);
bool checkCanFill(const pCombat& board, Cell cell);     // its piece may slide sideways
bool barrierNotRemove(const pCombat& board, Cell cell); // fixed: cannot be picked, swapped or moved
bool isFlipDoorClosed(const pCombat& board, Cell cell);
bool checkIsfenseTypeUpDown(const pCombat& board, Cell cell);    // a fence below the cell
bool checkIsfenseTypeLeftDown(const pCombat& board, Cell cell);  // no way down to the right
bool checkIsfenseTypeRightDown(const pCombat& board, Cell cell); // no way down to the left
bool hasLeftFence(const pCombat& board, Cell cell);
bool checkIsFense(const pCombat& board, Cell one, Cell other); // nothing passes between two neighbours
bool checkNodeInfoIsShell(const pCombat& board, Cell cell);
bool checkShellMove(const pCombat& board, Cell one, Cell other); // these two cannot be swapped
bool CheckIsToyCanCollect(const pCombat& board, Cell cell, int code);
