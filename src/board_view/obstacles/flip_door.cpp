// A hatch in the floor that sleeps while it is shut. Its lamps are the moves until it turns over.
#include "board/obstacles/flip_door.h"

#include "board/attempt.h"
#include "board_view/obstacles/looks.h"
#include "board_view/obstacles/motions.h"
#include "engine/scene/actions.h"

namespace
{
constexpr int below_pieces = -2;
constexpr int above_pieces = 72; // while it shuts
constexpr float lamp_goes_after = 1.0f / 3;
constexpr float piece_sinks = 0.6f;
constexpr LayerLook lamps_look{.layout = "Element22.1", .offset = {0, -6}, .z = above_pieces + 1};

// "Timeline1" to "Timeline3" are shut, "Timeline4" to "Timeline6" open.
std::string lookAfter(const Layer& door, int moves)
{
	return timelineNumber((isOpen(door) ? flip_door_rhythm : 0) + moves + 1);
}

int movesSinceTurn()
{
	return PGameData.combat ? PGameData.combat->step % flip_door_rhythm : 0;
}

std::string atRest(const Layer& door)
{
	return lookAfter(door, movesSinceTurn());
}

void showLamps(const Layer& door, int moves)
{
	if (!door.node2)
		return;
	showFrame(*door.node2, "lamps", numbered("Door_lamps_", flip_door_rhythm - moves));
	springUp(*door.node2);
}

void build(Layer& door)
{
	door.node = &addLayerNode(door);
	door.node2 = &addLayerNode(door, lamps_look);
	showLamps(door, movesSinceTurn());
}

void playAndStay(Node& node, const std::string& timeline, const std::string& look)
{
	node.play(timeline,
		[&node, look]
		{
			node.setZ(below_pieces);
			node.play(look);
		});
}
}

const LayerLook flip_door_look{
	.layout = "Element22", .offset = {0, -6}, .z = below_pieces, .build = build, .rest = atRest};

void playFlipDoorWaits(Layer& door, int moves)
{
	Node* node = door.node.get();
	if (!node)
		return;
	showLamps(door, moves);
	const std::string look = lookAfter(door, moves);
	if (isOpen(door))
		node->run(sequence(wait(lamp_goes_after), call([node, look] { node->play(look); })));
	else
		playAndStay(*node, timelineNumber(moves, "over"), look);
}

void playFilpDoorOpenAnimation(Layer& door)
{
	showLamps(door, 0);
	if (Node* node = door.node.get()) // what it has held comes back in the light
		node->play(
			"Timeline3over", [node, look = lookAfter(door, 0)] { playAndStay(*node, "Light goes", look); });
}

void playPieceComesBack(nodeInfo& cell)
{
	if (cell.node)
		springUp(*cell.node);
}

void playFilpDoorEndAnimation(Layer& door, nodeInfo& cell)
{
	if (!door.node)
		return;
	showLamps(door, 0);
	door.node->setZ(above_pieces);
	playAndStay(*door.node, "close", lookAfter(door, 0));
	if (cell.node)
		cell.node->run(easeIn(scaleTo(piece_sinks, 0.6f)));
}
