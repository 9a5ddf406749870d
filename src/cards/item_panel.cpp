#include "cards/item_panel.h"

#include "cards/equipment.h"
#include "cards/growth.h"
#include "cards/screen_parts.h"
#include "player/player.h"
#include "rules/cards/equipment.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/resting.h"

#include <algorithm>

namespace
{
// On the level bar, in the screen's points.
constexpr Point bar_start{87, 133};
constexpr float bar_step = 11;
constexpr Point bar_burst{57, 124};

constexpr float two_stats_height = -12; // without a third line they stand in the middle of their box

constexpr int text_when = 2773;
constexpr int text_leads = 2774;
constexpr int text_suit_is_complete = 2776;

// The item itself, not its place in the grid: a change can sort the grid anew.
CommonItemData current;
bool asked_to_wear = false;

Popup pnlItemLvUp;
Popup pnlLvUpConfirm;
Popup pnlEquipResult;

// An item that the server has taken away stays on show, as one that is not held.
void readItem(std::int64_t item)
{
	current.UId = 0;
	current.IsInArmy = false;
	current = getCommonItemDataWithUId(item).value_or(current);
}

CardPrice currItemLvUpCost()
{
	const CardPrice price = priceOfItemLevel(current.DataId);
	return {price.in_gold, current.UId == 0 ? 0 : price.amount};
}

std::string exclusiveStatText()
{
	if (current.ExclusiveCard == 0)
		return "";
	return text(text_when) + wordsOf(current.ExclusiveCard).name + text(text_leads) +
		statText(current.ExclusiveStatsID);
}

// A piece of a complete suit tells what the suit gives.
std::string noteText()
{
	const std::int64_t suit = suitStatOf(GetArmyMgr().pets(), GetItemMgr().units);
	return current.IsInArmy && suit != 0 ? text(text_suit_is_complete) + statText(suit) : current.Note;
}

void fillPanel()
{
	const Popup& panel = pnlItemLvUp;
	const bool held = current.UId != 0;
	panel.setText("frame/title", current.Name);
	showItemTile(*panel.member("tile"), current);
	panel.setText("note", noteText());
	panel.setText("base_stat", statText(current.BaseStatsID));
	panel.setText("stat", statText(current.StatsID));
	panel.setText("exclusive_stat", exclusiveStatText());
	panel.show("crown", current.ExclusiveCard != 0);
	panel.member("stats")->position.y = current.ExclusiveCard != 0 ? 0 : two_stats_height;

	panel.setText("level", levelText(current.Level));
	panel.setPercent("bar", levelPercent(current));
	showPrice(panel, "raise", currItemLvUpCost());
	panel.enable("raise/button", held && current.Level < ItemMaxLevel);

	panel.show("tile/icon", held);
	panel.show("not_held", !held);
	panel.show("controls", held);
	panel.show("worn", current.IsInArmy);
	panel.show("equip", !current.IsInArmy);
	panel.show("unequip", current.IsInArmy);
}

void showPanel(std::int64_t item, bool just_raised)
{
	readItem(item);
	pnlItemLvUp.open("Gui10.2", {.opening = just_raised ? "" : "open"});
	pnlItemLvUp.show("raised", just_raised);
	fillPanel();
	offerLessonSteps(1017, 1022);
}

// --- the next level ---

void askToRaise()
{
	const CommonItemData next = getBaseItemDataWithDataId(current.DataId + 1).value_or(current);
	pnlLvUpConfirm.open("Gui10.9");
	showItemTile(*pnlLvUpConfirm.member("tile"), current);
	pnlLvUpConfirm.setText("levels", levelText(current.Level) + text(text_becomes) + levelText(next.Level));
	pnlLvUpConfirm.setText("base_stat", statChangeText(current.BaseStatsID, next.BaseStatsID));
	pnlLvUpConfirm.setText("stat", statChangeText(current.StatsID, next.StatsID));
	showPrice(pnlLvUpConfirm, "price", currItemLvUpCost());
}

void confirmLevelUp()
{
	if (affords(currItemLvUpCost()) && current.UId != 0)
		GetItemMgr().sendItemLevelUpRequest(current.UId, closeLevelUpConfirmation);
}

void wasRaised(const EquipmentRecord& item)
{
	refreshTreasury();
	pnlLvUpConfirm.remove();
	showPanel(item.UId, true);
	const Point reached = bar_start + Point{bar_step * static_cast<float>(item.Level()), 0};
	addEffectANode(*pnlItemLvUp.layer(), "Gui30.9", reached, "Default Timeline");
	addEffectANode(*pnlItemLvUp.layer(), "Gui30.19", bar_burst, "Default Timeline");
}

// --- wearing ---

void askToWear(bool wear)
{
	if (current.UId == 0)
		return;
	asked_to_wear = wear;
	GetArmyMgr().sendEquipItemRequest(wear, current.UId);
}

std::string gainOrLoss(std::int64_t stat)
{
	std::string words = statText(stat);
	if (!asked_to_wear)
		std::ranges::replace(words, '+', '-');
	return words;
}

void lineUpHasChanged(const ItemsWorn&)
{
	refreshTreasury();
	offerLessonSteps(1018, 1023);
	pnlItemLvUp.close();
	const std::string_view timeline = asked_to_wear ? "Timeline1" : "Timeline2";
	pnlEquipResult.open("Gui10.8", {.opening = timeline, .blocker = false, .backKey = false});
	showItemTile(*pnlEquipResult.member("tile"), current);
	pnlEquipResult.setText("base_stat", gainOrLoss(current.BaseStatsID));
	pnlEquipResult.setText("stat", gainOrLoss(current.StatsID));
	removeNodeByActionTime(*pnlEquipResult.layer(), pnlEquipResult->timelineLength(timeline));
}
}

void openItemPanel(std::int64_t item)
{
	pnlEquipResult.remove();
	showPanel(item, false);
}

// A question about a level that the item no longer has would name the wrong price.
void refreshItemPanel()
{
	if (!pnlItemLvUp)
		return;
	const std::int64_t shown = current.DataId;
	readItem(current.UId);
	if (current.DataId != shown)
		closeLevelUpConfirmation();
	fillPanel();
}

void closeLevelUpConfirmation()
{
	pnlLvUpConfirm.close();
}

void listenForItemChanges(const Popup& treasury)
{
	levelUpItemCallback.set(treasury, wasRaised);
	equipItemCallback.set(treasury, lineUpHasChanged);
}

void loadItemPanel()
{
	declareVar("XCmenuhomepageSelector10_04", askToRaise);
	declarePurchase("XCmenuhomepageSelector10_25", confirmLevelUp);
	declareVar("XCmenuhomepageSelector10_26", closeLevelUpConfirmation);
	declareVar("XCmenuhomepageSelector10_05", [] { askToWear(true); });
	declareVar("XCmenuhomepageSelector10_07", [] { askToWear(false); });
	declareVar("XCmenuhomepageSelector10_06", [] { pnlItemLvUp.close(); });
}
