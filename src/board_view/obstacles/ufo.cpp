// The UFO's craft waits under its column; it shows itself before play starts.
#include "board/obstacles/ufo.h"
#include "board_view/obstacles/looks.h"
#include "board_view/places.h"

namespace
{
void build(Layer& craft)
{
	craft.node = &addLayerNode(craft);
	craft.node->visible = false; // until it flies in
}
}

const LayerLook ufo_craft_look{.layout = "Element24", .offset = {0, -40}, .z = 100, .build = build};

PieceLook ufoPiece(const nodeInfo&)
{
	return {.layout = "Element24.1", .rest = "Timeline3"};
}

void playUFOIntro(const std::vector<LayerPtr>& ufos, Done done)
{
	constexpr double intro_seconds = 2.7;
	for (const LayerPtr& ufo : ufos)
		if (ufo->node)
			ufo->node->visible = true;
	later(intro_seconds, std::move(done));
}
