// Clouds, and the stones and monsters that hide among them.
#include "board_view/obstacles/looks.h"

#include <algorithm>

namespace
{
std::string byKind(const Layer& cloud)
{
	return timelineNumber(std::clamp(cloud.info.subType, 1, 5));
}

// Its kind tells what the hit has left: a thin cloud, nothing (0), or a stone that counts (below 0).
double takeHit(const layerHit& hit)
{
	const int left = hit.barrier->info.subType;
	if (left == pTYPE_Element_Cloud_cloud1)
		return weakenLayer(hit, "Timeline1");
	return breakLayer(hit, left < 0 ? "Timeline3over" : "Timeline1over");
}
}

const LayerLook cloud_look{
	.layout = "Element19", .offset = {0, -12}, .z = 58, .splinters = &puffs, .rest = byKind, .hit = takeHit};
