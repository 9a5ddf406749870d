#include "board_view/obstacles/motions.h"

#include "board/view.h"
#include "engine/scene/actions.h"

void springUp(Node& node, float delay)
{
	constexpr float seconds = 0.28f;
	node.squash = {0, 0};
	node.run(sequence(wait(delay), overshoot(squashTo(seconds, {1, 1}))));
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
