// When the boat reaches the first friend, the elephant and the hornbill ask for help. The map goes dark, and
// only the rescue's button, lifted into the light, leads on.
#include "engine/scene/scenes.h"
#include "events/rescue.h"
#include "player/client.h"
#include "player/player.h"
#include "runtime/screens/events.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/map_table.h"

#include <string>

namespace
{
constexpr int steps = 3;
constexpr int lifted_depth = 1; // over the dark, under the finger

struct Guide
{
	Popup popup;
	int step = 1;
	Handle<Node> button;
	Handle<Node> buttons_place;
};
Guide guide;

bool nextStep(const Touch&)
{
	if (guide.popup && guide.step < steps)
		guide.popup->play("Timeline" + std::to_string(++guide.step));
	return true;
}

// Its new parent stands where its own one does, so the button keeps its place on a screen of any height.
void liftButton(Node& button)
{
	guide.button = &button;
	guide.buttons_place = button.parent();
	const NodePtr stand_in = makeNode(button.parent()->convertTo(*guide.popup, {}));
	guide.popup->addChild(stand_in, lifted_depth);
	button.removeChildren(map_bubble_tag);
	button.moveTo(*stand_in, button.z());
	for (const char* pointer : {"light", "finger"})
		guide.popup.member(pointer)->position = button.positionIn(*guide.popup);
}

// Also when the map goes from under the guide: its buttons are kept for the next visit.
void putButtonBack()
{
	if (guide.button && guide.buttons_place)
		guide.button->moveTo(*guide.buttons_place, guide.button->z());
	guide.button = nullptr;
}
}

bool showRescueGuider(std::function<void()> closed)
{
	if (!gui27_Table.missionNode || !g_client.player->mMissionMgr.CheckRescueExist())
		return false;
	showMapButton(MapButton::rescue);
	guide = {};
	guide.popup.open("Gui27.51",
		{.parent = gui27_Table.gameLayer.get(),
			.at = {},
			.opening = "Timeline1",
			.backKey = false,
			.touch = {.began = nextStep}});
	liftButton(*gui27_Table.missionNode);
	guide.popup->on_exit = []
	{
		if (pushedScenes() == 0)
			putButtonBack();
	};
	gui20_Table.missionGuiderCallback.set(guide.popup,
		[closed = std::move(closed)]
		{
			gui20_Table.isshow = false;
			putButtonBack();
			guide.popup.close();
			closed();
		});
	return true;
}
