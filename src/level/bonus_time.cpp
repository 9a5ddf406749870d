// The goal is reached: a banner celebrates before the special pieces that are left go off.
#include "board/attempt.h"
#include "board/game.h"
#include "board/level_end.h"
#include "board_view/mascot.h"
#include "board_view/node_pool.h"
#include "core/steps.h"
#include "engine/scene/node.h"
#include "level/battle_screen.h"
#include "level/booster_bar.h"
#include "level/extra_moves.h"
#include "runtime/screens/level.h"
#include "runtime/state/battle_table.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/sounds.h"

#include <utility>

namespace
{
constexpr const char* layout = "Gui14.24";
constexpr const char* timeline = "Timelinepve";
constexpr Point banner_place{160, 270};
constexpr double light_after = 0.2;
constexpr double before_going_on = 0.2;

// On the top bar.
constexpr Point saucer_place{263, 400};
constexpr Point meteor_banner_place{278, 456};

Handle<Node> banner, saucer, meteor_banner;

void takeOff(const Handle<Node>& node)
{
	if (node)
		node->remove();
}

void callSaucer(Node& layer)
{
	if (!gui17_Table.UpLayer)
		return;
	const Point on_screen = gui17_Table.UpLayer->toScreen()(saucer_place);
	const NodePtr figure = getLayoutNode("PlayerA_03", layer.toScreen().inverse()(on_screen));
	layer.addChild(figure, 39);
	figure->play("Timeline1");
	saucer = figure;
}
}

void pveEnJoyTime(std::function<void()> shown)
{
	closeExtraMovesOffer();
	freezeBoosterBar();
	if (Node* mascot = gui17_Table.player.get())
		mascot->visible = false;

	if (Node* layer = gui17_Table.gameFightViewLayer1.get())
	{
		const NodePtr notice = getPreloadingResources(layout, banner_place);
		notice->name = "bonus time";
		layer->addChild(notice, 40);
		notice->play(timeline);
		banner = notice;
		callSaucer(*layer);
	}
	battlePlaySound(Sound::effect, "QV_bigtime.mp3");
	after(light_after, attemptLifetime(), [] { battlePlaySound(Sound::effect, "QV_beam.mp3"); });
	after(layoutSeconds(layout, timeline), attemptLifetime(), std::move(shown));
}

void closeEnJoyTime(std::function<void()> then)
{
	takeOff(banner);
	takeOff(saucer);
	playPlayerActionType(TypePlayerStartWin);
	after(before_going_on, attemptLifetime(), std::move(then));
}

void showMeteorBanner(bool shown)
{
	takeOff(meteor_banner);
	if (!shown || !topBar())
		return;
	const NodePtr wreath = getLayoutNode("EffectS_20", meteor_banner_place);
	topBar()->addChild(wreath, 40);
	wreath->play("Timeline1");
	meteor_banner = wreath;
}
