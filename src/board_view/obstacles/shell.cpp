// An animal in a shell that opens and closes.
#include "board_view/obstacles/looks.h"

namespace
{
void dress(Node& shell, const nodeInfo& piece)
{
	showFrame(shell, "face", animalFrame(piece.iconIndex));
}
}

PieceLook shellPiece(const nodeInfo& piece)
{
	return {.layout = "Element16", .rest = piece.subState > 0 ? "Timeline2" : "Timeline1", .dress = dress};
}
