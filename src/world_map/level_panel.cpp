#include "world_map/level_panel.h"

#include "board/attempt.h"
#include "board/game.h"
#include "core/clock.h"
#include "core/steps.h"
#include "engine/scene/widgets.h"
#include "engine/settings.h"
#include "player/client.h"
#include "player/link/link.h"
#include "player/link/server_clock.h"
#include "player/player.h"
#include "rules/shop/boosters.h"
#include "runtime/names.h"
#include "runtime/player.h"
#include "runtime/screens/level.h"
#include "runtime/screens/shop.h"
#include "runtime/screens/social.h"
#include "runtime/screens/tutorial.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/battle_table.h"
#include "runtime/state/map_table.h"
#include "runtime/state/setting_keys.h"
#include "runtime/state/tables.h"
#include "runtime/text/formats.h"
#include "runtime/text/level_names.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/back_key.h"
#include "runtime/ui/counting.h"
#include "runtime/ui/following.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/tips.h"
#include "world_map/map_screen.h"
#include "world_map/player_boat.h"
#include "world_map/side_menu.h"
#include "world_map/story.h"

#include <algorithm>
#include <array>
#include <string>
#include <utility>

namespace
{
constexpr double settled_after = 1; // from then on the back key closes the panel
constexpr double egg_lesson_after = 0.5;
constexpr Point rank_strip{0, -262}; // the level's leaderboard

constexpr int egg_slot = 3;

// --- The hint for those who fail a level again and again.
constexpr int failures_before_hint = 3;
constexpr int lifted_tag = 55;
constexpr Point finger_beside_booster{44, 9};            // its price is below
constexpr std::array lesson_levels = {1009, 1010, 1020}; // they show boosters by themselves

Popup& panel = gui27_Table.moduleLayer;
Popup& failTimesTipView = pveCheckViewTable.failTimesTipView;
Popup eggBuyView;

bool isTimeLevel(int level)
{
	const MapRecord* record = MapCondition(level);
	return record && !record->gateStep;
}

bool hasLesson(int level)
{
	return std::ranges::find(lesson_levels, level) != lesson_levels.end();
}

MapBoosterSlot& boosterIn(int slot) // from 1
{
	return gui27_Table.tools.at(static_cast<std::size_t>(slot) - 1);
}

const ReachedLevelRecord* recordOf(int level)
{
	return g_client.player ? g_client.player->mMapMgr.getUnit(level) : nullptr;
}

bool isLessonLearned(int level)
{
	return settingBool(setting_key::panelLessonSeen(level));
}

// What the level's start will charge for this booster.
BoosterPrice priceOf(int slot, int count = 1)
{
	const int level = gui27_Table.wayPoint;
	const std::size_t place = static_cast<std::size_t>(slot) - 1;
	std::array<BoosterWish, 3> wishes;
	wishes.at(place) = {.count = count, .as_member = true, .in_lesson = !isLessonLearned(level)};
	return priceBoosters(g_client.player->mCooldownMgr.units, level, wishes, wallSeconds()).slots.at(place);
}

// --- What the level asks for.

void setGateWayViewTitle(int level)
{
	panel.setText("title", levelName(levelNumber(level)));
	setPVeInitViewInfo(*panel.member("goals"), level);
	const MapRecord* record = MapCondition(level);
	panel.show("storm", record && record->randomStorm);
	const ReachedLevelRecord* reached = recordOf(level);
	for (int star = 1; star <= 3; ++star)
		panel.show("star_" + std::to_string(star), reached && reached->honorPve >= star);
}

// --- The three boosters.

bool isFree(int slot)
{
	return g_client.player && !boosterIn(slot).lock && priceOf(slot).cost == 0;
}

const char* restingLook(int slot)
{
	return slot == 2 ? "Normal" : "Normal1";
}

void fillSlot(int slot, int level, const LevelOffer& offer)
{
	const NodePtr node = getLayoutNode("Gui24.1");
	node->name = "booster";
	panel->member("slot_" + std::to_string(slot))->addChild(node, 0, slot);
	MapBoosterSlot& tool = boosterIn(slot);
	tool = {.node = node, .item = offer, .lock = level < offer.wayPoint};
	setPicture(*node, "icon", slot == egg_slot ? "Item_egg" : "Item_" + std::to_string(offer.itemID % 100));
	setText(*node, "price", getCommaNumberString(offer.money));
	setPicture(*node, "currency", slot == 1 ? "Gold" : "Coin");
	setText(*node, "opens_at", levelAndAbove(offer.wayPoint));
	node->play(tool.lock ? "Lock" : restingLook(slot));
}

void fillSlots(int level)
{
	gui27_Table.tools = {};
	const auto& offers = MapModle_Items(isTimeLevel(level) ? pGAMETYPE_TIME : pGAMETYPE_STEP);
	for (int slot = 1; slot <= 3; ++slot)
		fillSlot(slot, level, offers[static_cast<std::size_t>(slot) - 1]);
}

// The eggs' slot names the price of all of them.
void chooseEggs(int count)
{
	gui27_Table.eggCount = count;
	const MapBoosterSlot& eggs = boosterIn(egg_slot);
	if (eggs.node)
		setText(*eggs.node, "price", getCommaNumberString(eggs.item.money * std::max(count, 1)));
}

void leaveBehind(int slot)
{
	MapBoosterSlot& tool = boosterIn(slot);
	tool.choose = tool.pressing = false;
	tool.node->play("Normal");
	if (slot == egg_slot)
		chooseEggs(0);
}

// Midnight gives a member the day's free boosters, and the end of a membership or a free hour takes them: nobody pays
// for what was free when he chose it. A level that starts has taken its boosters already.
void showWhatIsFree()
{
	if (isLevelStarting())
		return;
	for (int slot = 1; slot <= 3; ++slot)
		if (const MapBoosterSlot& tool = boosterIn(slot); tool.node)
		{
			const bool was_free = memberOf(*tool.node, "free")->visible;
			if (tool.choose && was_free && !isFree(slot))
				leaveBehind(slot);
			show(*tool.node, "paid", !isFree(slot));
			show(*tool.node, "free", isFree(slot));
		}
	panel.show("cost/price", !areLevelsFree());
	panel.show("cost/unlimited", areLevelsFree());
}

// --- How many eggs?

void showEggs()
{
	const int eggs = gui27_Table.eggCount;
	const std::int64_t cost = priceOf(egg_slot, eggs).cost;
	eggBuyView.setNumber("count", eggs);
	eggBuyView.setNumber("total", cost);
	eggBuyView.show("cost", cost > 0);
	eggBuyView.show("no_cost", cost == 0);
	eggBuyView.show("pay", cost > 0);
	eggBuyView.show("take", cost == 0);
	eggBuyView.enable("less", eggs > 1);
	eggBuyView.enable("more", eggs < most_eggs);
}

void changeEggs(int by)
{
	if (!eggBuyView)
		return;
	chooseEggs(std::clamp(gui27_Table.eggCount + by, 1, most_eggs));
	showEggs();
}

// The slot looks chosen exactly when eggs will be paid for.
void closeEggs()
{
	eggBuyView.close();
	MapBoosterSlot& eggs = boosterIn(egg_slot);
	eggs.choose = gui27_Table.eggCount > 0;
	eggs.pressing = false;
	if (eggs.node)
		eggs.node->play(eggs.choose ? "Choose2" : "Normal");
}

void takeNoEggs()
{
	chooseEggs(0);
	closeEggs();
}

void showEggBuyView()
{
	eggBuyView.open("Gui18.10", {.parent = panel.get(), .opening = "Buyitem", .onClose = takeNoEggs});
	chooseEggs(1);
	showEggs();
}

void playChoosing(int slot)
{
	boosterIn(slot).pressing = true;
	boosterIn(slot).node->play("Choose1",
		[slot]
		{
			MapBoosterSlot& chosen = boosterIn(slot);
			chosen.pressing = false;
			if (chosen.node)
				chosen.node->play("Choose2");
		});
}

void tapSlot(int, Button* button)
{
	if (!gui27_Table.canTouch || !panel)
		return;
	noteThatPlayerActs();
	Node& node = *button->parent();
	const int slot = node.tag == lifted_tag ? 1 : node.tag;
	closeFailureHint();
	MapBoosterSlot& tool = boosterIn(slot);
	if (tool.pressing || tool.lock)
		return;
	const bool free_egg = slot == egg_slot && priceOf(slot).free_for_member; // comes along once it was tapped
	tool.choose = !tool.choose || free_egg;
	if (tool.choose)
		playChoosing(slot);
	else
		tool.node->play("Normal");
	if (free_egg)
		chooseEggs(1);
	else if (slot == egg_slot)
		showEggBuyView();
	RookieGuider2("PropBuy4");
}

// --- The hint.

void liftFirstBooster(int level)
{
	Node* booster = boosterIn(1).node.get();
	if (!booster || !failTimesTipView)
		return;
	Node& hint = *failTimesTipView;
	failTimesTipView.setText("hint", text(isTimeLevel(level) ? 134 : 135));
	booster->position = booster->positionIn(hint);
	booster->moveTo(hint);
	booster->tag = lifted_tag;
	const NodePtr finger = getLayoutNode("Help06", booster->position + finger_beside_booster);
	finger->rotation = -90;
	hint.addChild(finger);
	finger->play("Timeline2");
}

void hintAfterFailures(int level, Node& parent)
{
	const ReachedLevelRecord* record = recordOf(level);
	if (settingNumber(setting_key::failuresAt(level)) < failures_before_hint || hasLesson(level) || !record ||
		record->honorPve > 0)
		return;
	if (boosterIn(1).lock) // nobody is pointed to what cannot be had yet
		return;
	failTimesTipView.open("Gui24.5", {.parent = &parent, .opening = "Timeline1", .backKey = false});
	// The booster is lifted from where it has come to rest.
	after(panel->timelineLength("Timeline1"), failTimesTipView.lifetime(),
		[level] { liftFirstBooster(level); });
}

// --- Coming and going.

void closePanel()
{
	if (!gui27_Table.canTouch || !panel)
		return;
	closeFailureHint();
	panel.close();
	noteThatPlayerActs();
	forgetChosenBoosters();
	goOnWithoutLevelPanel();
}

void panelHasSettled(int level)
{
	if (isLevelStarting())
		return;
	Gui27KeyCodeBack.set(*panel, closePanel);
	removeCoverOfVoyage();
	if (!gui27_Table.rookieModuleLayer)
		return;
	RookieGuider2("PropBuy", Lesson::force);
	if (level == lesson_levels.front())
		RookieGuider2("force10091", Lesson::force);
}

// A player who has already opened something else, such as the energy popup, gets it with the next panel.
void offerEggLesson()
{
	if (!isLevelPanelCovered())
		RookieGuider2("4401", Lesson::force);
}

void waitForLesson(int level, Node& parent)
{
	const bool too_late = level == lesson_levels.front() && getFirstMaxMapID() > level;
	if (ENABLE_ROOKIE2 && hasLesson(level) && !too_late && !isLessonLearned(level))
		gui27_Table.rookieModuleLayer.open(makeNode(), {.parent = &parent, .backKey = false});
}

}

void popUpGateWayView(int level, Node& parent)
{
	leaveLevelPanel();
	closeSideMenu();
	if (!gui27_Table.gameLayer) // over a level's result: that has told of the reward, and nothing will fly
		tellWhatWasKept(Later::stars);
	if (!MapCondition(level))
	{
		showLastingTip(text_all_levels_won); // the river goes on, its levels are still being made
		return;
	}
	gui27_Table.eggCount = 0;
	gui27_Table.gameMode = PTYPE_GAME_MODE_NEW_PVE;
	gui27_Table.wayPoint = level;

	panel.open("Gui24",
		{.parent = &parent, .opening = "Timeline1", .backKey = false}); // the key waits until it stands
	if (auto* skip = panel->member<Button>("skip"))
		skip->visible = checkJumpMapButton(level, *skip);
	keepLevelReady(panel.lifetime(), level);
	fillSlots(level);
	setGateWayViewTitle(level);
	showWhatIsFree();
	if (!hasLesson(level) || isLessonLearned(level)) // a lesson's gift reads "free" to the end
		followData(panel, showWhatIsFree);

	after(settled_after, panel.lifetime(), [level] { panelHasSettled(level); });
	after(egg_lesson_after, panel.lifetime(), offerEggLesson);
	win29_init(*panel, level, rank_strip);
	waitForLesson(level, parent);
	hintAfterFailures(level, parent);
	OnCheckServerTime();
}

bool isLevelStarting()
{
	const Menu* menu = panel ? panel->member<Menu>("menu") : nullptr;
	return menu && !menu->isEnabled();
}

// A level lasts until the boat has sailed on to the new one, and the story there has been told.
bool isLevelUnderWay()
{
	return isLevelStarting() || gui17_Table.gameLayer || gui27_Table.probeAnimate || isStoryBeingTold();
}

int levelOnPanel()
{
	return panel && panel->member("menu") ? gui27_Table.wayPoint : 0; // a sign's story has none
}

bool isLevelPanelCovered()
{
	if (!panel)
		return false;
	const Node* topmost = nullptr;
	for (const NodePtr& part : panel.layer()->parent()->children())
		if (part->tag == modal_layer_tag)
			topmost = part.get();
	return topmost != panel.layer();
}

bool hasBoostersToPayFor()
{
	return std::ranges::any_of(
		std::array{1, 2, egg_slot}, [](int slot) { return isOfferChosen(slot) && !isFree(slot); });
}

void leaveLevelPanel()
{
	closeFailureHint();
	std::exchange(panel, {}).close(); // the eggs' popup goes with it
}

void closeFailureHint()
{
	if (!failTimesTipView)
		return;
	Node* booster = failTimesTipView->child(lifted_tag);
	Node* home = panel.member("slot_1");
	if (booster && home)
	{
		booster->position = {};
		booster->moveTo(*home);
		booster->tag = 1;
	}
	std::exchange(failTimesTipView, {}).close();
}

bool isOfferChosen(int place)
{
	return place == egg_slot ? gui27_Table.eggCount > 0 : boosterIn(place).choose;
}

int eggsChosen()
{
	return gui27_Table.eggCount;
}

void goOnWithoutLevelPanel()
{
	if (gui27_Table.gameLayer)
		return;
	if (PGameData.gameEnd) // won or lost: there is no board to go back to
		goToMap(PGameData.wayPoint, pveCheckViewTable.newGate);
	else if (PGameData.gameType == pGAMETYPE_TIME)
		pveReOpenTimeType();
}

void loadLevelPanel()
{
	failTimesTipView = {};
	eggBuyView = {};
	declareVar("XCmenuhomepageSelector27_08", tapSlot);
	declareVar("XCmenuhomepageSelector27_06", closePanel);
	declareVar("XCmenuhomepageSelector24_01", gui21_Init);
	declareVar("XCmenuhomepageSelector24_08", closeFailureHint);
	declareVar("Menu1810_1", closeEggs);
	declareVar("Menu1810_2", [] { changeEggs(-1); });
	declareVar("Menu1810_3", [] { changeEggs(1); });
	declareVar("Menu1810_4", takeNoEggs);
}
