#include "level/booster_bar.h"

#include "board/attempt.h"
#include "board/boosters.h"
#include "board/game.h"
#include "board/level.h"
#include "board_view/booster_effects.h"
#include "board_view/finger.h"
#include "board_view/flights.h"
#include "core/chance.h"
#include "core/clock.h"
#include "core/steps.h"
#include "engine/scene/list_view.h"
#include "engine/scene/touch.h"
#include "level/battle_screen.h"
#include "level/belongings.h"
#include "level/energy_cell.h"
#include "level/extra_moves.h"
#include "player/goods/inventory.h"
#include "rules/calendar.h"
#include "rules/shop/gifts.h"
#include "rules/shop/items.h"
#include "runtime/edition.h"
#include "runtime/names.h"
#include "runtime/screens/level.h"
#include "runtime/screens/shop.h"
#include "runtime/state/battle_table.h"
#include "runtime/state/tables.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/back_key.h"
#include "runtime/ui/following.h"
#include "runtime/ui/tips.h"

#include <algorithm>
#include <string>
#include <vector>

namespace
{
constexpr int power_magic = ENERGY_ITEM;
constexpr int energy_cell = first_booster_item + 12; // no booster: it is charged by them
constexpr int copy_for_a_level = 100;                // added to an item's id

constexpr Size window{215, 90}; // with room for the pointer over a booster
constexpr Point window_place{6, 0};
constexpr float cell_width = 43;
constexpr float cell_height = 30; // of its middle
constexpr int cells_of_a_level = 6;
constexpr int cells_of_the_week = 7;
constexpr float scroll_seconds = 0.2f;
constexpr double rest_after_scroll = 0.5; // s

constexpr int text_bought = 109; // the item's name stands between this and the next
constexpr int text_done = 110;
constexpr int first_level_with_magic_tip = 1026;

Handle<Node> cells; // all of them, as the bar shows them

// The star battle has more boosters than the window shows: there the finger moves the bar.
bool isBarOfTheWeek()
{
	return PGameData.wayPoint == weekday_level;
}

BoosterCell* cellOf(int item)
{
	const auto found = PGameData.items.find(item);
	return found != PGameData.items.end() ? &found->second : nullptr;
}

bool hasCopyForLevel(int item)
{
	return getTempItemCount(item) > 0 || getLimitItemCount(item) > 0;
}

bool isUsedUp(const BoosterCell& cell)
{
	return cell.UseNumber >= itemUseLimit(cell.itemID);
}

void showPart(Node& cell, const char* part, bool shown)
{
	if (Node* node = cell.member(part))
		node->visible = shown;
}

void recommend(int item)
{
	if (Node* cell = boosterInBar(item))
	{
		cell->play("Recommend");
		showPart(*cell, "recommended", true);
	}
}

bool canRecommend(int item)
{
	return canStillUse(item) && !PGameData.trial_card;
}

Point placeOfCell(int place)
{
	return {(static_cast<float>(place) + 0.5f) * cell_width, cell_height};
}

void addCell(Node& strip, int item, int place)
{
	const NodePtr cell = getPreloadingResources("Gui17_0", placeOfCell(place));
	cell->name = "booster";
	if (auto* icon = cell->member<Sprite>("icon"))
		icon->setFrame("Item_" + std::to_string(item % 100));
	if (auto* button = cell->member<Button>("button"))
		button->tag = item;
	strip.addChild(cell);
	PGameData.items[item].itemID = item;
	PGameData.items[item].node = cell;
	showPart(*cell, "used_up", isUsedUp(PGameData.items[item]));
	showPart(*cell, "pointer", false);
	reSetViewItemCount(item);
	playItemAnimate(item, BoosterLook::Normal);
}

void refresh(std::int64_t item)
{
	reSetViewItemCount(static_cast<int>(item));
	playItemAnimate(static_cast<int>(item), BoosterLook::Normal);
}

// --- A tap on a booster.

void closeStorePrompt()
{
	SceneTable.goStoreScene.remove();
}

void tapBooster(int item, Button*)
{
	Gui17KeyCodeBack3.set(*gui17_Table.gameLayer, closeStorePrompt);
	if (item == more_moves_item)
		PGameData.lastAddStepTips = false;
	const BoosterCell* cell = cellOf(item);
	if (!cell || !PGameData.combat)
		return;
	if (isUsedUp(*cell))
		return showTip(text_used_up);
	if (!PVECheckCanTouch())
		return;
	pCombat& board = *PGameData.combat;
	if (isBoosterOrSwapUnderWay(board))
		return pveCannotUseItem();
	const int armed = board.useItemType;
	disarmItem(board);
	if (armed == item % 100)
		return;
	const UseAnswer answer = checkUseItem(board, item);
	if (answer == UseAnswer::taken)
		dropChosenPiece();
	if (answer == UseAnswer::notOwned)
	{
		refresh(item); // one that was lent for a day may have lapsed, and nothing tells of that
		showItemBuyInGame(item);
	}
	else if (item == more_moves_item && !isBarOfTheWeek())
		showExtraMovesCell(false);
}

void putBoosterDown()
{
	if (PGameData.combat && PVECheckCanTouch())
		disarmItem(*PGameData.combat);
}

// What was paid for before the level may come only now. What the level's end brings is told by its result.
void showCounts()
{
	if (PGameData.gameEnd)
		return;
	for (const auto& [item, cell] : PGameData.items)
		reSetViewItemCount(item);
}

// --- A booster out of an egg: by its share, among those that can still be used if there are any.
int boosterFromEgg()
{
	constexpr struct
	{
		int kind, tenths;
	} shares[] = {{pItemTypeHammer, 3}, {pItemTypeFresh, 3}, {pItemTypePowerMagic, 1}, {pItemTypeMagic, 1},
		{pItemTypeForeceChange, 2}};
	std::vector<int> lots;
	for (const auto& share : shares)
		lots.insert(lots.end(), static_cast<std::size_t>(share.tenths), first_booster_item + share.kind);
	if (std::ranges::any_of(lots, canStillUse))
		std::erase_if(lots, [](int item) { return !canStillUse(item); });
	return lots[static_cast<std::size_t>(randomUpTo(static_cast<int>(lots.size())) - 1)];
}
}

bool canStillUse(int item)
{
	const BoosterCell* cell = cellOf(item);
	return cell && !isUsedUp(*cell);
}

void loadBoosterBar()
{
	declareVar("menuhomepageSelectorGUI17_02", tapBooster);
	declareVar("menuhomepageSelectorGUI17_03", putBoosterDown);
	loadEnergyCell();
}

void makeBoosterBar()
{
	// To the list, all boosters are one long cell: those out of sight are there too, and can be changed.
	const NodePtr strip = makeNode();
	cells = strip;
	const float length = cell_width * (isBarOfTheWeek() ? cells_of_the_week : cells_of_a_level);
	const auto bar = std::make_shared<ListView>(window, ListView::Way::horizontal,
		ListView::Source{.count = [] { return 1; },
			.cell_length = [length](int) { return length; },
			.cell = [strip](int) { return strip; },
			.tapped = {}});
	bar->anchor = {};
	bar->position = window_place;
	bar->swallow = false;
	bar->draggable = isBarOfTheWeek();
	gui17_Table.gameLayer->member("shelf")->addChild(bar, 1);
	gui17_Table.tableView = bar;
	PGameData.items.clear();

	int place = 0;
	addCell(*strip, more_moves_item, place++);
	for (const int item : MapCondition(PGameData.wayPoint)->items)
		if (item == energy_cell)
			addEnergyCell(*strip, placeOfCell(place++));
		else
			addCell(*strip, item, place++);
	if (PGameData.gameType == pGAMETYPE_TIME)
		PGameData.items[more_time_item].itemID = more_time_item;
	bar->setOffset(cell_width);
	setBoosterButtons(false);
	followData(attemptLifetime(), showCounts);
}

void removeBoosterBar()
{
	PGameData.items.clear();
	if (gui17_Table.tableView)
		gui17_Table.tableView->remove();
}

void setBoosterButtons(bool enabled)
{
	for (const auto& [item, cell] : PGameData.items)
		if (auto* button = cell.node ? cell.node->member<Button>("button") : nullptr)
			button->setEnabled(enabled);
}

void freezeBoosterBar()
{
	for (const auto& [item, cell] : PGameData.items)
		if (cell.node)
			cell.node->stopActions();
	if (gui17_Table.tableView)
		gui17_Table.tableView->touchable = false;
}

namespace
{
// Once the bar has slid, other boosters lie under the finger. It takes no tap until the player has had time
// to see them. A touch that began before that, or the second click of two, sets none off either.
void takeTapsAgain()
{
	if (isFingerDown())
	{
		after(0, cells->lifetime(), takeTapsAgain);
		return;
	}
	cells->touchable = true;
	otherButtonsLieHere();
}
}

void showExtraMovesCell(bool shown)
{
	ListView* bar = gui17_Table.tableView.get();
	if (!bar)
		return;
	bar->draggable = shown || isBarOfTheWeek();
	const float offset = shown ? 0 : cell_width;
	if (bar->offset() == offset)
		return;
	bar->setOffset(offset, scroll_seconds);
	cells->touchable = false;
	after(scroll_seconds + rest_after_scroll, cells->lifetime(), takeTapsAgain);
}

// --- What is bought and given.

namespace
{
void refreshAll(const std::vector<ItemCount>& items)
{
	for (const ItemCount& item : items)
		refresh(item.id);
}

void showPurchase(std::int64_t item)
{
	refresh(item);
	if (item == power_magic && weekdayOf(wallSeconds()) == SUNDAY)
		showBuyPowerMagicSuc();
}

void thankForPurchase(std::int64_t item)
{
	if (const ItemInfo* info = itemInfo(item))
		showTip(text(text_bought) + info->Name + text(text_done), TipColor::grey);
	showPurchase(item);
}
}

void listenToPurchases()
{
	if (PGameData.wayPoint == MIN_ACTID)
		listenToBoostersUsed();
	buyPropCallback.set(battleVisit(),
		[](bool bought, std::int64_t item)
		{
			win17_11_close();
			if (!bought)
				return;
			if (item == power_magic && weekdayOf(wallSeconds()) == SUNDAY)
				showTip(text_power_magic_bought);
			showPurchase(item);
		});
	buyItemInGameCallback.set(battleVisit(),
		[](std::int64_t item)
		{
			thankForPurchase(item);
			win17_11_close();
		});
	buyItemInGame_NEWCallback.set(battleVisit(),
		[](std::int64_t item)
		{
			thankForPurchase(item);
			XCMenu1809_01();
		});
	useGiftCallbackInGame.set(battleVisit(),
		[](std::int64_t gift, std::int64_t)
		{
			if (const GiftPack* pack = GiftPackage(gift))
				refreshAll(pack->reward.items);
			fillExtraMovesOffer();
		});
	SuperGiftCallback1.set(battleVisit(),
		[](std::int64_t pack, std::int64_t)
		{
			refreshAll(GameSuperPackage(pack));
			win17_11_close();
		});
}

// --- What the board asks of the bar.

void playItemAnimate(int item, BoosterLook look)
{
	Node* cell = boosterInBar(item);
	if (!cell)
		return;
	const char* name = look == BoosterLook::Normal ? "Normal"
		: look == BoosterLook::Choose              ? "Choose"
												   : "UseItem";
	cell->play(hasCopyForLevel(item) ? std::string(name) + "2" : name);
	if (look == BoosterLook::Normal)
		showPart(*cell, "recommended", false);
}

void reSetViewItemCount(int item)
{
	Node* cell = boosterInBar(item);
	if (!cell)
		return;
	int owned = getTempItemCount(item);
	if (owned == 0)
		owned = getLimitItemCount(item);
	if (owned == 0)
		owned = getItemCount(item);
	const bool shows_plus = owned == 0 && item == more_moves_item && TARGET_PLATFORM_ID == PLATFORM_ANDROID;
	showPart(*cell, "owned", owned > 0 || shows_plus);
	showPart(*cell, "price", owned == 0 && !shows_plus);
	if (auto* count = cell->member<Label>("count"))
		shows_plus ? count->setText("+") : count->setNumber(owned);
	if (auto* gold = cell->member<Label>("gold"))
		gold->setNumber(inLevelPrice(item));
}

void recordItemUseNum(int item)
{
	BoosterCell* cell = cellOf(item);
	if (!cell)
		return;
	++cell->UseNumber;
	if (getTempItemCount(item) > 0)
		++cell->UseTempNumber;
	if (cell->node && isUsedUp(*cell))
		showPart(*cell->node, "used_up", true);
}

void showItemPointer(int item, bool on)
{
	Node* cell = boosterInBar(item);
	Node* pointer = cell ? cell->member("pointer") : nullptr;
	if (!pointer)
		return;
	pointer->visible = on;
	if (on)
		pointer->play("point");
}

void giveTempItem(int temp_item, Cell from)
{
	const int item = temp_item ? temp_item : boosterFromEgg();
	pveTempItemCollectionS(from, item,
		[item]
		{
			addTempItem(item + copy_for_a_level, 1);
			reSetViewItemCount(item);
			playItemAnimate(item, BoosterLook::Normal);
		});
}

void showPVERecommendAddStepTips(std::function<void()> done)
{
	if (!canRecommend(more_moves_item))
		return static_cast<void>(after(0, attemptLifetime(), std::move(done)));
	PGameData.lastAddStepTips = true;
	showExtraMovesCell(true);
	after(scroll_seconds, attemptLifetime(),
		[done = std::move(done)]
		{
			recommend(more_moves_item);
			done();
		});
}

void showPVERecommendWinTips(std::function<void()> done)
{
	if (PGameData.wayPoint >= first_level_with_magic_tip && canRecommend(power_magic))
		recommend(power_magic);
	after(0, attemptLifetime(), std::move(done));
}
