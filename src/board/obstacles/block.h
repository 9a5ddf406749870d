// The big creatures stand on two by two cells, and have a part on each. The lower left one is their anchor.
#pragma once

#include "board/cells.h"

constexpr int anchor_part = 1; // as a part's `subType`

constexpr std::array<Cell, 4> blockAt(Cell anchor)
{
	return {anchor, anchor.right(), anchor.above(), anchor.above().right()};
}
