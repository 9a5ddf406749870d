// Jumpers ride on a piece. One kind goes when it is hit; the other, a pair tied together, comes apart.
#include "board/obstacles/jumper.h"
#include "board_view/node_pool.h"
#include "board_view/obstacles/looks.h"
#include "board_view/places.h"
#include "engine/scene/actions.h"
#include "runtime/ui/sounds.h"

namespace
{
constexpr float hop_seconds = 0.6f;
constexpr float crouch_seconds = 0.14f; // of these
constexpr const char* pair_layout = "Element06.1";
constexpr const char* coming_apart = "Timeline4";

std::string pairAtRest(const Layer& pair)
{
	return pair.info.of<SplittingJumper>().isSeparate ? coming_apart : "Timeline1";
}

void takeOff(const Layer& jumper)
{
	Node* node = jumper.node.get();
	if (!node || !upperEffects())
		return;
	liftAboveBoard(*node);
	node->play("TImeline2");
	node->run(sequence(wait(crouch_seconds),
		easeInOut(moveTo(hop_seconds - crouch_seconds, cellPointOn(*upperEffects(), jumper.cell())), 1.4f)));
}

void land(Layer& jumper)
{
	Node* node = jumper.node.get();
	if (!node)
		return;
	nodeInfo& seat = PGameData.combat->cells[jumper.cell()];
	node->stopActions();
	setMonsterPosition(jumper, seat);
	node->play("Timeline3");
	gesture(seat, "Drop1");
}
}

const LayerLook jumper_look{.layout = "Element06", .z = 47, .splinters = &puffs, .sound = "QV_tornado.mp3"};
const LayerLook splitting_jumper_look{.layout = pair_layout,
	.z = 47,
	.splinters = &loose_leaves,
	.sound = "QV_push.mp3",
	.rest = pairAtRest,
	.hit = changeLayer};

void pveJumperMonstersAnimation(const std::vector<LayerPtr>& hops, Done done)
{
	for (const LayerPtr& jumper : hops)
		takeOff(*jumper);
	if (!hops.empty())
		later(crouch_seconds, [] { battlePlaySound(Sound::effect, "QV_exchange.mp3"); });
	later(hop_seconds,
		[hops, done = std::move(done)]
		{
			for (const LayerPtr& jumper : hops)
				land(*jumper);
			done();
		});
}

void playJumperSwelling(const LayerPtr& splitter, Done done)
{
	if (Node* node = splitter->node.get())
	{
		liftAboveBoard(*node);
		node->play(coming_apart);
	}
	later(layoutSeconds(pair_layout, coming_apart), std::move(done));
}

void playJumperSplit(Layer& splitter, Direction towards, Done done)
{
	constexpr const char* timelines[] = {
		"", "Timeline5", "Timeline6", "Timeline8", "Timeline7"}; // by direction
	if (Node* node = splitter.node.get())
		node->play(timelines[towards]);
	battlePlaySound(Sound::effect, "QV_grow.mp3");
	later(layoutSeconds(pair_layout, timelines[towards]), std::move(done));
}
