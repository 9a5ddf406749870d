// An animal that carries a bomb. The fuse burns down and the bomb grows red as the moves run out.
#include "board/obstacles/bomb_barrier.h"

#include "board_view/obstacles/looks.h"
#include "board_view/obstacles/motions.h"
#include "board_view/places.h"
#include "runtime/ui/sounds.h"

#include <algorithm>

namespace
{
constexpr int calm_from = 4; // moves left
constexpr double bang_after = 0.4;

const Spray embers{.frames = {"Fx_star", "Fx_shard_stone"}, .count = 12, .speed = 230, .gravity = -300};

void showFuse(Node& bomb, const nodeInfo& piece)
{
	showNumber(bomb, piece.subStep);
	if (Node* fuse = bomb.member("fuse"))
		fuse->play(numbered("Left", std::clamp(piece.subStep, 1, calm_from)));
}

void dress(Node& bomb, const nodeInfo& piece)
{
	showAnimal(bomb, piece);
	showFuse(bomb, piece);
}
}

PieceLook bombPiece(const nodeInfo& piece)
{
	return {.layout = "Element13",
		.rest = timelineNumber(piece.iconIndex),
		.exit = timelineNumber(piece.iconIndex, "over"),
		.dress = dress};
}

void showBombCount(nodeInfo& bomb)
{
	Node* node = bomb.node.get();
	if (!node)
		return;
	showFuse(*node, bomb);
	if (Node* number = node->member("number"))
		springUp(*number);
	if (bomb.subStep == 1)
		battlePlaySound(Sound::effect, "QV_hint.mp3", 1.5f);
}

void playBombBurst(nodeInfo& bomb)
{
	Node* node = bomb.node.get();
	if (!node)
		return;
	showNumber(*node, -1);
	playIfKnown(*node, "Burst");
	if (Node* fuse = node->member("fuse"))
		fuse->play("Timeline1");
	later(bang_after,
		[cell = bomb.cell()]
		{
			battlePlaySound(Sound::effect, "QV_BTstrengthen2.mp3");
			spray(embers, cellPoint(cell));
			showEffectOver(upperEffects(), "Element13.2", cell, "Timeline1");
		});
}
