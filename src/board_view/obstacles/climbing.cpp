#include "board_view/obstacles/climbing.h"

#include "board_view/obstacles/looks.h"
#include "board_view/places.h"

namespace
{
constexpr int travel_tag = 67;
}

void travelAboveBoard(nodeInfo& piece, Cell from, int z, const std::function<ActionPtr(Point to)>& way)
{
	Node* node = piece.node.get();
	Node* layer = upperEffects();
	if (!node || !layer)
		return;
	node->stopActions(travel_tag); // a rabbit may be passed by another one before its own hop
	LiftedNode lifted = liftAboveBoard(*node, z);
	lifted.z = pieceLook(piece).z;
	node->position = cellPointOn(*layer, from);
	const auto rest = [lifted, &piece]
	{
		if (putBackOnBoard(lifted))
			playNodeInfoResetAction(piece);
	};
	node->run(sequence(way(cellPointOn(*layer, piece.cell())), call(rest)), travel_tag);
}
