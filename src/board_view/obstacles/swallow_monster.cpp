// The swallow monster is its cell's piece: its layer has no picture of its own. Its hearts tell the hits that
// it can take.
#include "board/obstacles/swallow_monster.h"
#include "board_view/flights.h"
#include "board_view/obstacles/looks.h"
#include "board_view/obstacles/motions.h"
#include "board_view/places.h"
#include "engine/scene/actions.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/sounds.h"

#include <utility>

namespace
{
constexpr float leap_seconds = 0.7f;
constexpr Point leap_height{0, 40};
constexpr float sucked_in = 0.2f; // the piece, just before the monster lands
constexpr float eaten_after = 1.5f;
constexpr float farewell_seconds = 0.3f;

const Spray splash{.frames = {"Fx_drop"}, .count = 7, .speed = 120, .gravity = -380, .spread = 150};

const char* moodOf(const Layer* monster)
{
	return monster && isSwallowMonsterDazed(*monster) ? "Timeline3" : "Timeline1";
}

void sayFarewell(const layerHit& hit, nodeInfo& piece)
{
	Node* node = std::exchange(piece.node, nullptr).get();
	const bool flies = hit.willMoveto && hit.pCRecord;
	if (node)
		node->play(flies ? "Collect" : "Timeline4");
	if (flies)
		elementCollectionS(node, {.from = piece.cell(), .seconds_before = farewell_seconds}, *hit.pCRecord);
	else if (node)
		removeNodeByActionTime(*node, farewell_seconds);
}

void beDazed(const LayerPtr& monster, nodeInfo& piece)
{
	if (piece.node)
		tremble(*piece.node, layers_break_after);
	later(layers_break_after, [monster, &piece] { refreshSwallowMonsterAnimateion(*monster, piece); });
}

double takeHit(const layerHit& hit)
{
	nodeInfo& piece = PGameData.combat->cells(hit.row, hit.col);
	if (isSwallowMonsterBeaten(*hit.barrier))
		sayFarewell(hit, piece);
	else
		beDazed(hit.barrier, piece);
	return farewell_seconds;
}
}

const LayerLook swallow_monster_look{.splinters = &splash, .sound = "QV_push.mp3", .hit = takeHit};

PieceLook swallowMonsterPiece(const nodeInfo& piece)
{
	const LayerPtr monster = PGameData.combat
		? PGameData.combat->buffData.getIsExist(piece.cell().key(), pTYPE_JUMP_MONSTER3)
		: nullptr;
	return {.layout = "Element06.2", .rest = moodOf(monster.get()), .z = 64};
}

void refreshSwallowMonsterAnimateion(const Layer& monster, nodeInfo& piece)
{
	if (piece.node)
		piece.node->play(moodOf(&monster));
}

void playMonsterSwallowAnimation(nodeInfo& monster, Cell from, Handle<Node> eaten)
{
	const Point start = cellPoint(from), target = cellPoint(monster.cell());
	if (Node* node = monster.node.get())
	{
		node->play("Timeline2");
		node->run(easeInOut(curveTo(leap_seconds, start + leap_height, target + leap_height, target), 1.5f));
		spray(splash, start);
		spray(splash, target, {}, leap_seconds);
		later(leap_seconds, [] { battlePlaySound(Sound::effect, "QV_consume.mp3"); });
	}
	if (Node* piece = eaten.get())
	{
		playIfKnown(*piece, "Commonshake");
		piece->run(sequence(wait(leap_seconds - sucked_in), easeIn(scaleTo(sucked_in, 0))));
		removeNodeByActionTime(*piece, eaten_after);
	}
}
