#include "cards/equipment.h"

#include "board/game.h"
#include "cards/item_draw.h"
#include "cards/item_panel.h"
#include "cards/screen_parts.h"
#include "engine/scene/list_view.h"
#include "engine/settings.h"
#include "player/client.h"
#include "player/player.h"
#include "player/progress/card_data.h"
#include "rules/cards/equipment.h"
#include "rules/levels/lessons.h"
#include "runtime/names.h"
#include "runtime/screens/cards.h"
#include "runtime/state/map_table.h"
#include "runtime/text/texts.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/scenes.h"
#include "runtime/ui/tips.h"

#include <algorithm>

namespace
{
enum win10Filter
{
	kAll = 1,
	kWeapon,
	kArmor,
	kJewelry,
	kSS,
	kS,
	kA,
	kB,
	kC
};

constexpr int items_in_a_row = 4;
constexpr const char* guide_seen = "is10HaveGuided";
constexpr const char* quality_letters[best_quality] = {"C", "B", "A", "S", "SS"};

constexpr int win10FilterStr = 1270; // texts, in the order of the filters
constexpr int win10FilterTip = 1279;
constexpr int text_there_is_no = 1288;
constexpr int text_no_sale = 1294;
constexpr int text_boxes_left = 2758;

struct TreasuryData
{
	int filter = kAll;
	std::vector<CommonItemData> items; // that pass the filter, as the grid shows them
};
TreasuryData win10Data;

Popup treasury;
Popup lyrFilter;
Popup layoutGuider;

// --- the list ---

bool passes(const CommonItemData& item, int filter)
{
	if (filter >= kSS)
		return item.Quality == best_quality - (filter - kSS);
	return filter == kAll || item.Subclass == subclass_weapon + (filter - kWeapon);
}

// One of each series: new ones first, then the better ones.
std::vector<CommonItemData> allItems()
{
	const Records<EquipmentRecord>& held = GetItemMgr().units;
	std::vector<CommonItemData> items;
	for (const std::int64_t series : ItemSeriesIDs)
	{
		const auto found =
			std::ranges::find(held, series, [](const auto& entry) { return seriesOf(entry.second.DataId); });
		if (const auto item = found == held.end() ? std::nullopt : getCommonItemDataWithUId(found->first))
			items.push_back(*item);
	}
	std::ranges::sort(
		items, std::greater(), [](const CommonItemData& item) { return std::pair(item.IsNew, item.DataId); });
	return items;
}

// --- what is shown ---

void showTopArea()
{
	const std::int64_t boxes = drawsOf(g_client.player->mCooldownMgr.units).Box;
	showStrength(treasury);
	treasury.show("box_draw", boxes > 0);
	treasury.show("coin_draw", boxes <= 0);
	treasury.setText("boxes", textWith(text_boxes_left, {boxes}));
	treasury.setNumber("box_draw/price/amount", costBox);
	showPrice(treasury, "coin_draw/price", {false, ItemRandomCost.Money});
	showPrice(treasury, "gold_draw/price", {true, ItemRandomCost.Gold});
}

// A cell's button carries the place of its item in the list, from 1.
void fillRow(int row, Node& cells)
{
	for (const NodePtr& cell : cells.children())
	{
		const int place = row * items_in_a_row + cell->tag;
		cell->visible = place <= std::ssize(win10Data.items);
		if (!cell->visible)
			continue;
		const CommonItemData& item = win10Data.items[static_cast<std::size_t>(place - 1)];
		memberOf(*cell, "button")->tag = place;
		showItemTile(*memberOf(*cell, "tile"), item);
		show(*cell, "tile/icon", item.UId != 0);
		setText(*cell, "name", item.Name);
		setText(*cell, "level", levelText(item.Level));
		show(*cell, "worn", item.IsInArmy);
		show(*cell, "new", item.IsNew);
	}
}

ListView& lvItems()
{
	return *treasury.member<ListView>("lvItems");
}

void showGrid()
{
	const auto count = static_cast<int>(win10Data.items.size());
	lvItems().showRows((count + items_in_a_row - 1) / items_in_a_row, fillRow);
	treasury.show("empty", count == 0);
	treasury.setText("nothing", text(text_there_is_no) + text(win10FilterTip + win10Data.filter - kAll));
	treasury.setText("filter_name", text(win10FilterStr + win10Data.filter - kAll));
}

// The item loses its mark, and keeps its place until the list is built again.
void lookAtItem(int place, Button*)
{
	CommonItemData& item = win10Data.items.at(static_cast<std::size_t>(place - 1));
	openItemPanel(item.UId);
	GetItemMgr().newItemUIds.erase(item.UId);
	if (std::exchange(item.IsNew, false))
		showGrid();
}

// --- filters ---

void setFilter(int filter)
{
	win10Data.filter = filter;
	refreshTreasury();
	lvItems().setOffset(0);
}

void pushFiltersBack()
{
	lyrFilter.close([] { treasury.show("pull"); });
}

void pullFiltersOut()
{
	const auto touched = [](const Touch&)
	{
		pushFiltersBack();
		return true;
	};
	lyrFilter.open("Gui10.6", {.opening = "", .onClose = pushFiltersBack, .touch = {.began = touched}});
	treasury.show("pull", false);
	for (const NodePtr& choice : lyrFilter.member("choices")->children())
	{
		memberOf(*choice, "button")->tag = choice->tag;
		for (const char* title : {"title", "chosen_title"})
			setText(*choice, title, text(win10FilterStr + choice->tag - kAll));
		show(*choice, "chosen", choice->tag == win10Data.filter);
	}
	Node& blocker = showModulLayer(*lyrFilter.layer());
	lyrFilter->play("open");
	removeNodeByActionTime(blocker, lyrFilter->timelineLength("open"));
}

void chooseFilter(int number, Button*)
{
	setFilter(number);
	pushFiltersBack();
}

// --- the guide ---

void showGuide()
{
	layoutGuider.open("Gui08.4", {.parent = treasury.get(), .opening = "Timeline2"});
}

// A player who has not won the first level yet has enough to learn.
bool IsInRookie2()
{
	return ENABLE_ROOKIE2 && GetBasicInfo().unit.RookieStep != MIN_MAPID;
}

void guideNewcomer()
{
	if (IsInRookie2() || settingBool(guide_seen))
		return;
	setSetting(guide_seen, true);
	saveSettings();
	showGuide();
}

void redraw()
{
	refreshTreasury();
	refreshItemPanel();
	refreshDraw();
}

void wasRefused(std::int64_t error)
{
	closeDrawConfirmation();
	closeLevelUpConfirmation();
	tellRefusal(error);
}

void win10_init(Node& scene)
{
	win10Data = {};
	openCardsScreen(treasury, "Cards_equipment", scene, redraw);
	refreshTreasury();
	guideNewcomer();
	gRefreshTopBarHandler.set(treasury, showTopArea);
	heroRequestRefused.set(treasury, wasRefused);
	listenForDraws(treasury);
	listenForItemChanges(treasury);
	offerLessonSteps(1013);
}
}

void showAllItems()
{
	setFilter(kAll);
}

void refreshTreasury()
{
	win10Data.items = allItems();
	std::erase_if(
		win10Data.items, [](const CommonItemData& item) { return !passes(item, win10Data.filter); });
	showTopArea();
	showGrid();
}

void showItemTile(const Node& tile, const CommonItemData& item)
{
	setPicture(tile, "icon", getItemSpriteFrame(item.Icon));
	setPicture(tile, "quality", getItemQualitySpriteFrame(item.Quality));
	setText(tile, "rank", quality_letters[std::clamp<std::int64_t>(item.Quality, 1, best_quality) - 1]);
}

float levelPercent(const CommonItemData& item)
{
	return 100.0f * static_cast<float>(item.Level) / ItemMaxLevel;
}

void offerLessonSteps(int step, int second_round)
{
	RookieGuider2(std::to_string(step));
	if (second_round != 0)
		RookieGuider2(std::to_string(second_round));
}

void showEquipment()
{
	switchScene("itemsScene", win10_init);
}

void loadEquipment()
{
	win10Data = {};
	loadItemDraw();
	loadItemPanel();
	declareVar("XCmenuhomepageSelector10_03", lookAtItem);
	declareVar("XCmenuhomepageSelector10_15", pullFiltersOut);
	declareVar("XCmenuhomepageSelector10_16", pushFiltersBack);
	declareVar("XCmenuhomepageSelector10_17", chooseFilter);
	declareVar("XCmenuhomepageSelector10_30", [] { showTip(text_no_sale); });
	declareVar("XCmenuhomepageSelector08_05", showNotOpenYet); // the missions that give equipment
	declareVar("XCmenuhomepageSelector08_31", showGuide);
	declareVar("XCmenuhomepageSelector08_33", [] { layoutGuider.close(); });
}
