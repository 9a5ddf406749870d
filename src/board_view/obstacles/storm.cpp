// The storm gathers over the board, and the mascot ducks.
#include "board/obstacles/storm.h"
#include "board_view/node_pool.h"
#include "board_view/places.h"
#include "engine/scene/actions.h"
#include "runtime/ui/sounds.h"

void pveRandomEffect(int layer_code, Done done)
{
	constexpr double gathers = 0.1;
	later(gathers,
		[layer_code]
		{
			showEffect(lowerEffects(), "EffectB_01", {160, 240}, "Timeline1", 30);
			if (layer_code == pBuffer_TYPE_IceCube)
				battlePlaySound(Sound::effect, "QV_aerolite .mp3");
			if (layer_code == pBuffer_TYPE_Freeze)
				battlePlaySound(Sound::effect, "QV_storm.mp3");
			playPlayerActionType(PlayerAction::Magic);
		});
	later(gathers + layoutSeconds("EffectB_01", "Timeline1"),
		[done = std::move(done)] { later(0, done); }); // never inside its last frame
}

void playStormStrike(Layer& left)
{
	constexpr float grows = 0.28f;
	pveRandomParticleEffect(left.cell());
	showEffectOver(upperEffects(), "Storm_bolt", left.cell(), "Timeline1", 30);
	for (Node* node : {left.node.get(), left.node2.get()})
		if (node)
		{
			node->squash = {0.5f, 0.5f};
			node->run(overshoot(squashTo(grows, {1, 1})));
		}
}
