// The wind bag swells with every hit. When it is full, little bags fly out, hang over their targets, take a
// deep breath and blow.
#include "board/obstacles/wind_bag.h"
#include "board_view/flights.h"
#include "board_view/obstacles/looks.h"
#include "board_view/places.h"
#include "engine/scene/actions.h"
#include "runtime/screens/level.h"
#include "runtime/ui/sounds.h"

#include <algorithm>

namespace
{
constexpr int beads = 3; // one for each hit left; a bag that needs more shows a number too
constexpr double settles_after = 0.33;
constexpr float flight = 0.5f;
constexpr double strikes_after = 1.8;
constexpr double hangs_above = 1.5; // cells
constexpr double highest_row = 8.6; // above it the top bar would hide it

const Spray gusts{.frames = {"Wind_gust", "Fx_leaf"},
	.count = 10,
	.seconds = 0.5f,
	.speed = 240,
	.gravity = 0,
	.start_scale = 0.9f};

int hitsLeft(const Layer& layer)
{
	const WindBag& bag = layer.info.of<WindBag>();
	return bag.windNum - std::max(bag.windIndex, 0);
}

std::string byHitsLeft(const Layer& bag)
{
	return timelineNumber(std::clamp(hitsLeft(bag), 0, beads));
}

void showHitsBeyondBeads(const Layer& bag)
{
	if (bag.node)
		showNumber(*bag.node, hitsLeft(bag) > beads ? hitsLeft(bag) : -1);
}

void build(Layer& bag)
{
	bag.node = &addLayerNode(bag);
	showHitsBeyondBeads(bag);
}

double takeHit(const layerHit& hit)
{
	showHitsBeyondBeads(*hit.barrier);
	restLater(hit.barrier, settles_after);
	flyGoalIcon(hit);
	return weakenLayer(hit, timelineNumber(std::clamp(hitsLeft(*hit.barrier), 0, beads) + 1, "over"));
}

// The corner of the rectangle between the two towards which a flight bends.
Cell cornerBetween(Cell bag, Cell target)
{
	const bool first_along_column = (bag.row >= target.row) == (bag.col >= target.col);
	return first_along_column ? Cell{target.row, bag.col} : Cell{bag.row, target.col};
}

void sendCopy(Node& layer, Cell bag, Cell target)
{
	const NodePtr copy = getPreloadingResources(wind_bag_look.layout, cellPointOn(layer, bag));
	showNumber(*copy, -1);
	copy->play("FdStandby");
	layer.addChild(copy, wind_bag_look.z);
	const Point over = cellPoint(std::min(target.row + hangs_above, highest_row), target.col);
	const Point corner = cellPointOn(layer, cornerBetween(bag, target));
	if (Node* whirl = copy->member("whirl"))
		whirl->position = cellPoint(target) - over;
	copy->run(sequence(easeInOut(curveTo(flight, corner, gameViewPointConvertTo(over, layer))),
		call([node = copy.get()] { node->play("FdRelease"); }), wait(copy->timelineLength("FdRelease")),
		removeNode()));
}

void runOutOfBreath(const LayerPtr& bag)
{
	showHitsBeyondBeads(*bag);
	if (Node* node = bag->node.get())
		node->play("Timeline0over", [node, rest = byHitsLeft(*bag)] { node->play(rest); });
}

void blast(const std::vector<Cell>& targets)
{
	Node* layer = lowerEffects();
	if (!layer)
		return;
	battlePlaySound(Sound::effect, "QV_remove2.mp3");
	for (const Cell target : targets)
	{
		showEffect(layer, "EffectA_20", cellPointOn(*layer, target), "Timeline1");
		spray(gusts, cellPoint(target));
	}
}
}

const LayerLook wind_bag_look{.layout = "Element46",
	.offset = {0, -5},
	.z = 71,
	.splinters = &puffs,
	.build = build,
	.rest = byHitsLeft,
	.hit = takeHit};

void playWindBagBlow(const LayerPtr& bag, const std::vector<Cell>& targets, Done struck)
{
	if (Node* layer = upperEffects())
		for (const Cell target : targets)
			sendCopy(*layer, bag->cell(), target);
	later(flight, [bag] { runOutOfBreath(bag); });
	later(strikes_after, [targets] { blast(targets); });
	later(strikes_after, std::move(struck));
}
