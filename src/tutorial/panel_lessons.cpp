// What Nak points at on a level's entry panel: the start button of level 9, the boosters that levels 10 and
// 20 give away, and after that once more the eggs. The panel may stand over the map or over the last level,
// so these lessons go by the level that is chosen, not by the one in play.
#include "board/game.h"
#include "engine/scene/widgets.h"
#include "engine/settings.h"
#include "runtime/state/map_table.h"
#include "runtime/state/setting_keys.h"
#include "tutorial/guide.h"
#include "tutorial/mask.h"
#include "tutorial/pieces.h"
#include "tutorial/tutorial.h"

#include <algorithm>
#include <array>
#include <string>

namespace
{
constexpr int forced_level = 1009;
constexpr double start_rises_after = 0.5;

constexpr int egg_slot = 3;
constexpr int egg_level = 1020;
constexpr int take_eggs_along = 1365;
constexpr const char* eggs_were_shown = "isPropBuyNewVersion";

struct Present
{
	int level;
	int slot;
	Bubble bubble;
};
constexpr std::array<Present, 2> propBuyTable = {
	{{1010, 1, {413, tap_to_go_on, 1, Mascot::mirrored}}, {egg_level, egg_slot, {415, tap_to_go_on, 1}}}};

std::string keyOfChosenLevel()
{
	return setting_key::panelLessonSeen(gui27_Table.wayPoint);
}

// The panel is open, and its level is not starting yet.
bool panelWaits()
{
	const Menu* menu = gui27_Table.moduleLayer.member<Menu>("menu");
	return menu && menu->isEnabled();
}

void removeBlocker()
{
	gui27_Table.rookieModuleLayer.remove();
}

void pointAtSlot(int slot, const Bubble& bubble)
{
	Node* booster = gui27_Table.tools[static_cast<std::size_t>(slot) - 1].node.get();
	if (!booster || !panelWaits())
		return endGuide();
	showClickFingerFromSide(liftToPress(*booster));
	showGuideTip(bubble);
}

// --- The presents. They are offered until a level has been started with them.

const Present* presentOfChosenLevel()
{
	const auto found = std::ranges::find(propBuyTable, gui27_Table.wayPoint, &Present::level);
	return found == propBuyTable.end() || settingBool(keyOfChosenLevel()) ? nullptr : &*found;
}

void offerPresent()
{
	if (presentOfChosenLevel())
		RookieGuider2("PropBuy2", Lesson::force);
}

void pointAtPresent()
{
	const Present* present = presentOfChosenLevel();
	present ? pointAtSlot(present->slot, present->bubble) : endGuide();
}

// --- The start of level 9.

void offerForcedStart()
{
	if (gui27_Table.wayPoint == forced_level && !settingBool(keyOfChosenLevel()))
		RookieGuider2("force10092", Lesson::force);
}

void pointAtStart()
{
	panelWaits() ? showClickFinger(liftToPress(*gui27_Table.moduleLayer.member("start"))) : endGuide();
}

// Also when the start was refused. From now on the map points to the rescue mission.
void startWasPressed()
{
	const std::string key = setting_key::panelLessonSeen(forced_level);
	if (settingBool(key))
		return;
	setSetting(setting_key::rescue_tip_seen, false);
	markGuideFlag(key);
}

// --- The eggs, once they cost something.

void offerEggs()
{
	if (gui27_Table.wayPoint <= egg_level || settingBool(eggs_were_shown))
		return;
	markGuideFlag(eggs_were_shown);
	RookieGuider2("4402", Lesson::force);
}

void pointAtEggs()
{
	pointAtSlot(egg_slot, {take_eggs_along, tap_to_go_on, 1});
}
}

void addPanelLessons()
{
	addSteps({
		{.id = "PropBuy", .mask = Mask::none, .also = offerPresent},
		{.id = "PropBuy2", .first = removeBlocker, .tap = true, .also = pointAtPresent, .next = "PropBuy4"},
		endStep("PropBuy4"),

		{.id = "force10091", .mask = Mask::none, .also = offerForcedStart},
		{.id = "force10092",
			.first = removeBlocker,
			.delay = start_rises_after,
			.also = pointAtStart,
			.next = "force10093"},
		{.id = "force10093", .comes = Comes::when_called, .mask = Mask::none, .also = startWasPressed},

		{.id = "4401", .mask = Mask::none, .also = offerEggs},
		{.id = "4402", .tap = true, .also = pointAtEggs, .next = "4403"},
		endStep("4403"),
	});
}
