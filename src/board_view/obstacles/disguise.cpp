// An animal behind a mask.
#include "board_view/obstacles/looks.h"

PieceLook disguisedPiece(const nodeInfo& piece)
{
	return {.layout = "Element10",
		.rest = timelineNumber(piece.iconIndex),
		.exit = numbered("", piece.iconIndex, "CommonClear"),
		.dress = showAnimal};
}
