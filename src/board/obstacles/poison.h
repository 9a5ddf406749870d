// Poison spreads to a piece beside it after every move that has cleared none of it.
#pragma once

#include "board/board.h"

struct Poison
{
	bool isPoisoning = false; // it will spread after this move
};
