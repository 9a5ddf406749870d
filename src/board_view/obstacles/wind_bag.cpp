// The wind bag swells with every hit.
#include "board_view/obstacles/looks.h"

#include <algorithm>

namespace
{
constexpr double settles_after = 0.33;

int hitsLeft(const Layer& bag)
{
	return bag.info.windNum - bag.info.windIndex;
}

std::string byHitsLeft(const Layer& bag)
{
	return timelineNumber(std::clamp(hitsLeft(bag), 0, 3));
}

double takeHit(const layerHit& hit)
{
	restLater(hit.barrier, settles_after);
	return weakenLayer(hit, timelineNumber(hitsLeft(*hit.barrier) + 1, "over"));
}
}

const LayerLook wind_bag_look{.layout = "Element46",
	.offset = {0, -5},
	.z = 71,
	.splinters = &puffs,
	.rest = byHitsLeft,
	.hit = takeHit};
