// An animal in a bubble that tells the moves which it brings. It loses a pearl with every move, and trembles
// when only the last one is left.
#include "board/obstacles/step_ball.h"
#include "board_view/obstacles/looks.h"
#include "engine/scene/actions.h"

#include <algorithm>

namespace
{
constexpr int first_frame = 13;
constexpr int least_moves = 2;
constexpr int most_moves = 5;
constexpr int most_pearls = 8;

void showCount(Node& ball, int moves_left)
{
	const bool counts = moves_left >= 0; // a ball out of an egg never runs out
	ball.member("count")->visible = counts;
	showNumber(ball, moves_left);
	showFrame(ball, "pearls", numbered("Ball_pearls_", std::clamp(moves_left, 0, most_pearls)));
	ball.member("bubble")->play(counts && moves_left <= 1 ? "Tremble" : "Breathe");
}

void dress(Node& ball, const nodeInfo& piece)
{
	const int row = std::clamp(piece.award, least_moves, most_moves) - least_moves;
	showFrame(
		ball, "skin", numbered("Element06_", first_frame + row * pNormalMax_ICON + piece.iconIndex - 1));
	std::string animal = animalFrame(piece.iconIndex);
	showFrame(ball, "open", animal);
	animal.back() = '2';
	showFrame(ball, "shut", animal);
	showCount(ball, piece.subStep);
}
}

PieceLook stepBallPiece(const nodeInfo& piece)
{
	return {.layout = "Element14",
		.rest = timelineNumber(piece.iconIndex),
		.exit = piece.subStep == 0 ? "Runs out" : timelineNumber(piece.iconIndex, "over"),
		.dress = dress};
}

void showStepBallCount(nodeInfo& ball)
{
	Node* count = ball.node ? ball.node->member("count") : nullptr;
	if (!count) // a wand has made a stripe of it
		return;
	showCount(*ball.node, ball.subStep);
	count->squash = {1.35f, 1.35f};
	count->run(overshoot(squashTo(0.3f, {1, 1})));
}
