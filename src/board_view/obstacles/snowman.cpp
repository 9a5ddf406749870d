// The snowman stands on four cells, and is drawn by the first of them.
#include "board_view/obstacles/looks.h"

namespace
{
void build(Layer& part)
{
	if (part.info.subType == 1)
		part.node = &addLayerNode(part);
}
}

const LayerLook snowman_look{.layout = "Element23",
	.offset = {19, 25},
	.z = 1,
	.splinters = &puffs,
	.build = build,
	.hit = onlyCountHit};
