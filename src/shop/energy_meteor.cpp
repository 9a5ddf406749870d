// The VIP pack raises the limit of energy: a meteor flies from the pack to the counter and lights it up.
#include "core/steps.h"
#include "engine/scene/actions.h"
#include "runtime/screens/shop.h"
#include "runtime/state/tables.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/screen_fit.h"
#include "runtime/ui/sounds.h"

#include <cmath>
#include <numbers>

namespace
{
constexpr Point start{93, 275};
constexpr Point counter{20, 462};
constexpr float flight_seconds = 0.5f;
constexpr float flight_ease = 5;
constexpr float drawn_heading = 37; // degrees by which the comet's picture points below the left

Point counterOnThisScreen()
{
	const float stretch = 1 + tallScreenMargin() / middle_of_screen.y;
	return {counter.x, middle_of_screen.y + (counter.y - middle_of_screen.y) * stretch};
}

void flyMeteor(Node& screen, Node& glow)
{
	const NodePtr meteor = getLayoutNode("EffectS_21", start);
	screen.addChild(meteor);
	Node& tail = *meteor->member("tail");
	const Point way = glow.position - start;
	tail.rotation = 180 + std::atan2(-way.y, way.x) * 180 / std::numbers::pi_v<float> + drawn_heading;
	meteor->play("Timeline1");
	battlePlaySound(Sound::effect, "QV_BTaerolite.mp3");
	meteor->run(sequence(easeInOut(moveTo(flight_seconds, glow.position), flight_ease),
		call(
			[&tail, &glow]
			{
				tail.visible = false;
				glow.visible = true;
				glow.play("Timeline1");
				battlePlaySound(Sound::effect, "QV_BTstrengthen1.mp3");
			})));
}
}

void StaminaUpAni()
{
	Node* screen = SceneTable.VIPgiftScene.layer();
	if (!screen)
		return;
	const NodePtr burst = getLayoutNode("Gui04.2", start);
	const NodePtr glow = getLayoutNode("Gui04.3", counterOnThisScreen());
	glow->visible = false;
	screen->addChild(burst);
	screen->addChild(glow);
	burst->play("Timeline1");
	after(burst->timelineLength("Timeline1"), screen->lifetime(),
		[screen, &light = *glow]
		{
			if (SceneTable.VIPgiftScene)
				flyMeteor(*screen, light);
		});
}
