// An animal that carries a bomb, and the moves until it goes off.
#include "board_view/obstacles/looks.h"

namespace
{
void dress(Node& bomb, const nodeInfo& piece)
{
	showAnimal(bomb, piece);
	showNumber(bomb, piece.subStep);
}
}

PieceLook bombPiece(const nodeInfo& piece)
{
	return {.layout = "Element13",
		.rest = timelineNumber(piece.iconIndex),
		.exit = timelineNumber(piece.iconIndex, "over"),
		.dress = dress};
}
