// An animal behind a mask. It whirls round, and in a puff it is somebody else.
#include "board/obstacles/disguise.h"
#include "board_view/obstacles/looks.h"
#include "board_view/places.h"
#include "runtime/ui/following.h"

namespace
{
constexpr double changes_after = 0.4;
constexpr int puff_z = 5;

// Where each animal has its eyes, from its feet.
constexpr Point eyes[] = {{}, {0, 18}, {0, 16.6f}, {-1.4f, 15.5f}, {0, 12.7f}, {0, 15}, {0, 16.6f}};

void dress(Node& node, const nodeInfo& piece)
{
	showAnimal(node, piece);
	Node* mask = node.member("mask");
	if (!mask)
		return;
	mask->position = eyes[piece.iconIndex];
	playUnlessPlaying(*mask, "Timeline1"); // a landing starts it, but a change may cut that short
}
}

PieceLook disguisedPiece(const nodeInfo& piece)
{
	return {.layout = "Element10",
		.rest = timelineNumber(piece.iconIndex),
		.exit = numbered("", piece.iconIndex, "CommonClear"),
		.dress = dress};
}

// The picture stays the same node, so whoever rides on it keeps its seat.
void playDisguiseAnimation(nodeInfo& piece, int old_colour)
{
	if (!piece.node)
		return;
	playIfKnown(*piece.node, numbered("", old_colour, "Discolor"));
	later(changes_after,
		[piece]
		{
			Node* node = piece.node.get();
			const PieceLook look = pieceLook(piece);
			if (node && look.dress)
				look.dress(*node, piece);
			showEffect(node, "Element10.1", {}, "Timeline1", puff_z);
		});
}
