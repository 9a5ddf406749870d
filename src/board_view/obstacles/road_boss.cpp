// What only the road's boss shows: how it swallows, and the banner of the free moves after its death.
#include "board/obstacles/road_boss.h"
#include "board/obstacles/boss.h"
#include "board_view/node_pool.h"
#include "board_view/places.h"
#include "engine/scene/actions.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/sounds.h"

namespace
{
constexpr const char* banner = "Element41.2";
constexpr int banner_z = 101;
constexpr float swallow_seconds = 0.5f;
constexpr Point mouth{0, 30};
constexpr float whirl = 720;
constexpr float swallowed_scale = 0.1f;
}

void showRewardcoinTip(Done done)
{
	showEffect(upperEffects(), banner, middle_of_screen, "Timeline1", banner_z);
	later(layoutSeconds(banner, "Timeline1"), std::move(done));
}

void playBossSwallow(const nodeInfo& piece, Done swallowed)
{
	if (Node* node = piece.node.get(); node && upperEffects())
	{
		const BoardPlace boss = bossPlace();
		const Point to = gameViewPointConvertTo(cellPoint(boss.row, boss.col) + mouth, *upperEffects());
		liftAboveBoard(*node);
		node->run(easeIn(together(moveTo(swallow_seconds, to), rotateTo(swallow_seconds, whirl),
			scaleTo(swallow_seconds, swallowed_scale))));
		battlePlaySound(Sound::effect, "QV_tornado.mp3");
	}
	later(swallow_seconds, std::move(swallowed));
}
