// No move is left, or the player asked: every loose piece goes to another cell.
#pragma once

#include "board/board.h"

#include <functional>

// The board takes no touch until it is over.
// `banner`: the layout to show, or none for the usual one. False when no other arrangement has a move: all
// stays as it is, and `then` never comes.
bool resetArray(pCombat& board, const char* banner, std::function<void()> then);
