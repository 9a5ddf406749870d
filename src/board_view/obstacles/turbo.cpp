// The racing boat goes along its lane of lights, one cell at a time, and leaves a wake.
#include "board/obstacles/turbo.h"
#include "board_view/obstacles/looks.h"
#include "board_view/places.h"
#include "board_view/sparks.h"
#include "engine/actions.h"

namespace
{
constexpr float cell_seconds = 0.3f;
const Spray wake{.frames = {"Fx_drop"}, .count = 5, .seconds = 0.4f, .speed = 60, .gravity = -260};
}

// Step follows step, so each goes at an even speed.
void elementTurboMoveNextPlace(const LayerPtr& turbo, Cell next, Done arrived)
{
	if (Node* boat = turbo->node.get())
	{
		spray(wake, boat->position);
		boat->run(moveTo(cell_seconds, cellPoint(next)));
	}
	later(cell_seconds, std::move(arrived));
}

const LayerLook turbo_look{.layout = "Element26", .z = 100};
const LayerLook light_look{.layout = "Element26.1", .offset = {0, -6}, .z = -3, .hit = onlyCountHit};

void playLightStandByAnimation(const LayerPtr& light)
{
	showBarrierState(*light);
}
