// Poison wells up and then bubbles; the frog sits and spits it.
#include "board_view/obstacles/looks.h"

namespace
{
void build(Layer& poison)
{
	Node& node = addLayerNode(poison);
	poison.node = &node;
	node.play("create", [&node] { playIfKnown(node, "standby"); });
}

std::string bubbling(const Layer&)
{
	return "standby";
}
}

const LayerLook poison_look{
	.layout = "Element15", .z = 52, .splinters = &mud_shards, .build = build, .rest = bubbling};
const LayerLook poison_frog_look{.layout = "Element18", .offset = {0, -4}, .splinters = &loose_leaves};
