// The crystal falls like a piece and matches with none.
#include "board_view/obstacles/looks.h"

PieceLook crystalPiece(const nodeInfo&)
{
	return {.layout = "Element17", .rest = "Timeline1"};
}
