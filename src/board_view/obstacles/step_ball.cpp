// A ball in the colour of its animals, with the number of moves that it brings.
#include "board_view/obstacles/looks.h"

#include <algorithm>

namespace
{
constexpr int first_frame = 13;
constexpr int least_moves = 2;
constexpr int most_moves = 5;

void dress(Node& ball, const nodeInfo& piece)
{
	const int row = std::clamp(piece.award, least_moves, most_moves) - least_moves;
	showFrame(
		ball, "open", numbered("Element06_", first_frame + row * pNormalMax_ICON + piece.iconIndex - 1));
	showNumber(ball, piece.subStep); // none on a ball out of an egg, which never runs out
}
}

PieceLook stepBallPiece(const nodeInfo& piece)
{
	return {.layout = "Element14",
		.rest = timelineNumber(piece.iconIndex),
		.exit = timelineNumber(piece.iconIndex, "over"),
		.dress = dress};
}
