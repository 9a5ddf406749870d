// The swallow monster is its cell's piece: its layer has no picture of its own.
#include "board_view/obstacles/looks.h"

const LayerLook swallow_monster_look{.hit = onlyCountHit};

PieceLook swallowMonsterPiece(const nodeInfo&)
{
	return {.layout = "Element06.2", .rest = "Timeline1", .z = 64};
}
