// A cage opens after some hits: its animals leap out and take the places of other pieces.
#pragma once

#include "board/board.h"

void prepareCage(pCombat& board, Layer& cage);
