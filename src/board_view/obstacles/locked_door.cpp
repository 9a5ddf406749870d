// The locked door, and the locks that it lays on the pieces before it.
#include "board_view/obstacles/looks.h"

namespace
{
constexpr int the_door = 1;
constexpr int a_lock = 2;

void build(Layer& layer)
{
	LayerLook look = locked_door_look;
	if (layer.info.subType == a_lock)
		look.layout = "Element38.1";
	if (layer.info.subType == the_door || layer.info.subType == a_lock)
		layer.node = &addLayerNode(layer, look);
}
}

const LayerLook locked_door_look{.layout = "Element38",
	.offset = {0, -6},
	.z = 70,
	.splinters = &wood_shards,
	.build = build,
	.hit = onlyCountHit};
