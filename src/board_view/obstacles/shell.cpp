// An animal in a shell that opens and closes. The pearl on a shut shell has the colour of who is inside.
#include "board/obstacles/shell.h"
#include "board_view/obstacles/looks.h"

namespace
{
void dress(Node& shell, const nodeInfo& piece)
{
	showFrame(shell, "face", animalFrame(piece.iconIndex));
	showFrame(shell, "pearl", numbered("Shell_pearl_", piece.iconIndex));
}
}

PieceLook shellPiece(const nodeInfo& piece)
{
	return {.layout = "Element16", .rest = piece.subState > 0 ? "Timeline2" : "Timeline1", .dress = dress};
}

void playShellTurn(nodeInfo& shell)
{
	if (Node* node = shell.node.get())
		playIfKnown(*node, shell.subState > 0 ? "Timeline1over" : "Timeline2over");
}
