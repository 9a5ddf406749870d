// The ice storm shows how many hits it still takes.
#include "board_view/obstacles/looks.h"

#include <algorithm>

namespace
{
std::string byHitsLeft(const Layer& storm)
{
	return timelineNumber(std::clamp(storm.info.eliminateNum - storm.info.eliminateIndex, 1, 3));
}
}

const LayerLook ice_storm_look{
	.layout = "Element21", .offset = {0, -4}, .z = 60, .splinters = &ice_shards, .rest = byHitsLeft};
