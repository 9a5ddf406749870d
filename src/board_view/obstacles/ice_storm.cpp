// The ice storm loses an icicle with a hit, and holds its breath when the next one will make it burst.
#include "board/obstacles/ice_storm.h"

#include "board_view/flights.h"
#include "board_view/obstacles/looks.h"
#include "board_view/obstacles/motions.h"
#include "board_view/places.h"
#include "engine/scene/actions.h"
#include "runtime/ui/sounds.h"

#include <algorithm>

namespace
{
constexpr int most_icicles = 5;
constexpr float fading_takes = 0.25f;

// The first hit only wakes it: it looks the same before and after.
int iciclesOf(const Layer& layer)
{
	const IceStorm& storm = layer.info.of<IceStorm>();
	return std::clamp(storm.eliminateNum - std::max(storm.eliminateIndex - 1, 0), 1, most_icicles);
}

std::string byIcicles(const Layer& storm)
{
	return timelineNumber(iciclesOf(storm));
}
}

const LayerLook ice_storm_look{
	.layout = "Element21", .offset = {0, -4}, .z = 60, .splinters = &ice_shards, .rest = byIcicles};

void playIceStormHit(const LayerPtr& storm)
{
	if (!storm->node)
		return;
	playThenRest(storm, timelineNumber(iciclesOf(*storm) + 1, "over"));
	spray(ice_shards, cellPoint(storm->cell()));
}

void playIceStormSwells(Layer& storm)
{
	if (storm.node)
		storm.node->play("Swell");
}

void playIceStormGust(Cell covered)
{
	showEffectOver(lowerEffects(), "Element21.3", covered, "Timeline1");
}

void playIceStormGoes(Layer& storm, GoalRecord* goal)
{
	Node* node = storm.node.get();
	storm.node = nullptr;
	if (node)
	{
		node->play("Collect");
		spray(ice_shards, cellPoint(storm.cell()));
		battlePlaySound(Sound::effect, "QV_smash.mp3");
	}
	if (goal)
		elementCollectionS(node, {.from = storm.cell()}, *goal);
	else if (node)
		node->run(sequence(together(scaleTo(fading_takes, 1.5f), fadeTo(fading_takes, 0)), removeNode()));
}
