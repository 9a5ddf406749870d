// Poison wells up, bubbles and lunges at its neighbours; the frog sits and fetches them with its tongue.
#include "board/obstacles/poison.h"

#include "board_view/node_pool.h"
#include "board_view/obstacles/looks.h"
#include "board_view/obstacles/motions.h"
#include "board_view/places.h"
#include "engine/scene/actions.h"

namespace
{
constexpr float spread_takes = 0.3f;
constexpr double frog_aims = 0.333;
constexpr Point tongue_place{0, 14.7f};
constexpr int tongue_z = 53;          // the frog is above all poison while it eats
constexpr float tongue_sticks = 0.4f; // of its way out and back

const Spray poison_drops{.frames = {"Poison_bubble"}, .count = 7, .speed = 120, .gravity = -380};

std::string towards(const Layer& source, Cell prey)
{
	if (prey.row == source.row)
		return prey.col < source.col ? "left" : "right";
	return prey.row < source.row ? "under" : "up";
}

void wellUp(Node& node, const char* timeline)
{
	node.play(timeline, [&node] { node.play("standby"); });
}

void build(Layer& poison)
{
	poison.node = &addLayerNode(poison);
	wellUp(*poison.node, "create");
}

std::string bubbling(const Layer&)
{
	return "standby";
}

void lashOut(const Layer& frog, const std::string& way, float seconds, Node* prey)
{
	Node* node = frog.node.get();
	if (!node)
		return;
	node->setZ(tongue_z);
	showEffect(node, "Element15.1", tongue_place, way, 1);
	const float back = seconds * (1 - tongue_sticks);
	if (prey)
		prey->run(sequence(wait(seconds * tongue_sticks),
			together(easeIn(moveTo(back, cellPoint(frog.cell()))), easeIn(scaleTo(back, 0.3f)))));
}
}

const LayerLook poison_look{.layout = "Element15",
	.z = 52,
	.hides_piece = true,
	.splinters = &poison_drops,
	.sound = "QV_green.mp3",
	.build = build,
	.rest = bubbling};
const LayerLook poison_frog_look{.layout = "Element18", .offset = {0, -4}};

void playPosionFlogAnimation(const LayerPtr& frog, nodeInfo& prey, Done eaten)
{
	const std::string way = towards(*frog, prey.cell()) + "1";
	const float tongue = layoutSeconds("Element15.1", way);
	if (frog->node)
		frog->node->play("Timeline2");
	later(frog_aims, [=, piece = prey.node] { lashOut(*frog, way, tongue, piece.get()); });
	later(frog_aims + tongue,
		[frog, eaten]
		{
			if (frog->node)
				frog->node->setZ(poison_frog_look.z);
			playThenRest(frog, "Gulp");
			eaten();
		});
}

void playPoisonLeftBehind(Layer& poison)
{
	if (!poison.node)
		return;
	wellUp(*poison.node, "chuxian");
	spray(poison_drops, cellPoint(poison.cell()));
}

void playPoisonSpread(const LayerPtr& source, nodeInfo& prey, Done done)
{
	playThenRest(source, towards(*source, prey.cell()));
	if (Node* piece = prey.node.get())
	{
		prey.node = nullptr;
		piece->run(sequence(easeIn(scaleTo(spread_takes, 0.4f)), removeNode()));
		spray(poison_drops, cellPoint(prey.cell()), {}, spread_takes / 2);
	}
	later(spread_takes, std::move(done));
}
