#include "board_view/obstacles/motions.h"

#include "board/view.h"
#include "engine/scene/actions.h"

#include <cmath>
#include <numbers>

void springUp(Node& node, float delay)
{
	constexpr float seconds = 0.28f;
	node.squash = {0, 0};
	node.run(sequence(wait(delay), overshoot(squashTo(seconds, {1, 1}))));
}

void tremble(Node& node, float seconds)
{
	constexpr float swings = 15; // a second
	constexpr float reach = 0.07f;
	node.run(during(seconds,
		[&node, seconds](float part)
		{
			const float swing =
				reach * part * std::sin(part * seconds * swings * 2 * std::numbers::pi_v<float>);
			node.squash = part >= 1 ? Point{1, 1} : Point{1 + swing, 1 - swing};
		}));
}

void playThenRest(const LayerPtr& layer, const std::string& timeline)
{
	if (Node* node = layer->node.get())
		node->play(timeline,
			[played = std::weak_ptr(layer)]
			{
				if (const LayerPtr still_there = played.lock())
					showBarrierState(*still_there);
			});
}
