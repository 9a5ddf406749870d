// Which piece enters the board next.
#pragma once

#include "board/board.h"

int getGenerateValue(pCombat& board, Cell cell);
