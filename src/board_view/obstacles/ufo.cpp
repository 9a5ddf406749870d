// The UFO's craft waits under its column; it shows itself before play starts.
#include "board/obstacles/ufo.h"
#include "board_view/places.h"

void playUFOIntro(const std::vector<LayerPtr>& ufos, Done done)
{
	constexpr double intro_seconds = 2.7;
	for (const LayerPtr& ufo : ufos)
		if (ufo->node)
			ufo->node->visible = true;
	later(intro_seconds, std::move(done));
}
