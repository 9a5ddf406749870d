// A rabbit wears the colour of the animals that it matches with.
#include "board_view/obstacles/looks.h"

namespace
{
void createRabbitNode(Node& rabbit, const nodeInfo& piece)
{
	showFrame(rabbit, "open", numbered("Rabbit_", piece.iconIndex));
}
}

PieceLook rabbitPiece(const nodeInfo&)
{
	return {.layout = "Element27", .rest = "Timeline1", .exit = "Timeline4", .dress = createRabbitNode};
}
