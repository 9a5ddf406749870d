// No move is left, or the player asked: every loose piece goes to another cell.
#pragma once

#include "board/board.h"

#include <functional>

// The board takes no touch until it is over.
// `banner`: the layout to show, or none for the usual one. When no arrangement has a move the level is lost
// and `then` never comes.
void resetArray(pCombat& board, const char* banner, std::function<void()> then);
