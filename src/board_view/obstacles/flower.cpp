// The flower, and the tendril with which it holds the piece that it waits for.
#include "board/obstacles/flower.h"
#include "board_view/node_pool.h"
#include "board_view/obstacles/looks.h"
#include "board_view/places.h"
#include "runtime/screens/level.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/sounds.h"

namespace
{
constexpr const char* flower_layout = "Element16.2";
constexpr const char* greets = "Timeline1";
constexpr const char* sleeps = "Timeline2";
constexpr const char* comes_up = "Timeline3";
constexpr const char* lurks = "Timeline4";
constexpr const char* dives = "Timeline5";
constexpr const char* snaps = "Timeline6";
constexpr Point root{0, -16};

constexpr int mark_tag = 104;
constexpr int mark_z = 20;
constexpr Point mark_place{0, -6};
constexpr double digit_turns_after = 1.0 / 6;
constexpr double under_water = 0.5;
constexpr double snap_seconds = 2.0 / 15;

const Spray pollen{
	.frames = {"Fx_sparkle"}, .count = 7, .speed = 80, .gravity = 0, .start_scale = 0.5f, .light = true};

std::string atRest(const Layer&)
{
	return PGameData.gameState == PGameStateTypeGameNone ? sleeps : lurks;
}

void showAnimalInFlower(Node& flower, const nodeInfo& piece)
{
	showFrame(flower, "face", animalFrame(piece.iconIndex));
}

Node* markOn(const nodeInfo& cell)
{
	return cell.node ? cell.node->child(mark_tag) : nullptr;
}

void showMovesLeft(Node& mark, int moves)
{
	constexpr int frame_of_one = 17;
	showFrame(mark, "digit", numbered("Element07_", frame_of_one + moves - 1));
}

void surface(const Layer& flower, Cell cell, const char* timeline)
{
	if (Node* node = flower.node.get())
	{
		node->position = cellPoint(cell) + root;
		node->play(timeline);
	}
}

void comeUpAtHome(const LayerPtr& flower)
{
	surface(*flower, flower->cell(), comes_up);
	later(layoutSeconds(flower_layout, comes_up),
		[flower]
		{
			if (flower->node && flower->node->timelinePlaying() != dives)
				flower->node->play(lurks);
		});
}
}

const LayerLook flower_look{.layout = flower_layout, .offset = root, .z = 100, .rest = atRest};

PieceLook flowerPiece(const nodeInfo&)
{
	return {.layout = flower_layout, .rest = "Holding", .offset = root, .dress = showAnimalInFlower};
}

void playFlowerIntro(const std::vector<LayerPtr>& flowers, Done done)
{
	constexpr double greeting_seconds = 1.833;
	constexpr double play_begins_after = 0.6;
	showEffect(upperEffects(), flower_layout, {160, 280}, greets);
	later(greeting_seconds,
		[flowers]
		{
			for (const LayerPtr& flower : flowers)
				comeUpAtHome(flower);
		});
	later(greeting_seconds + play_begins_after, std::move(done));
}

void removeFlowerMark(nodeInfo& cell)
{
	if (Node* mark = markOn(cell))
		mark->remove();
}

void lockNodeInfoByShell2(nodeInfo& cell, int moves_left)
{
	if (!cell.node)
		return;
	removeFlowerMark(cell);
	const NodePtr mark = getPreloadingResources("Element16.3", mark_place);
	showMovesLeft(*mark, moves_left);
	cell.node->addChild(mark, mark_z, mark_tag);
	mark->play("Timeline1");
	spray(pollen, cellPoint(cell.cell()), {255, 150, 170});
	battlePlaySound(Sound::effect, "QV_green.mp3");
}

// A piece that was drawn anew gets its mark back: none is eaten without a warning.
void setlockStepNodeInfoByShell2(nodeInfo& cell, int moves_left)
{
	const Handle<Node> mark = markOn(cell);
	if (!mark)
		return lockNodeInfoByShell2(cell, moves_left);
	mark->play("Timeline3");
	later(digit_turns_after,
		[mark, moves_left]
		{
			if (mark)
				showMovesLeft(*mark, moves_left);
		});
}

void reSetShell2ElementAnimate(nodeInfo& cell)
{
	if (Node* mark = markOn(cell))
		mark->play("Timeline2");
}

void playSwallowNodeInfoAnimation(const LayerPtr& flower, nodeInfo& marked, Done gulp)
{
	const double dived = layoutSeconds(flower_layout, dives);
	const double arrives = dived + under_water;
	if (flower->node)
		flower->node->play(dives);
	later(dived,
		[&marked]
		{
			if (Node* mark = markOn(marked))
			{
				mark->play("Timeline3");
				removeNodeByActionTime(*mark, static_cast<float>(snap_seconds));
				gesture(marked, "Commonshake");
			}
		});
	later(arrives,
		[flower, cell = marked.cell()]
		{
			surface(*flower, cell, snaps);
			battlePlaySound(Sound::effect, "QV_consume.mp3");
		});
	later(arrives + snap_seconds, std::move(gulp));
	later(arrives + layoutSeconds(flower_layout, snaps), [flower] { comeUpAtHome(flower); });
}
