#include "shop/bag.h"

#include "engine/scene/list_view.h"
#include "player/client.h"
#include "player/player.h"
#include "runtime/names.h"
#include "runtime/screens/shop.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/map_table.h"
#include "runtime/ui/following.h"
#include "shop/item_popup.h"
#include "shop/purse.h"

#include <algorithm>

namespace
{
constexpr int cells_in_a_row = 4;
constexpr int fewest_rows = 4;

Popup bag;
std::vector<packageMgr::BagItem> propTable;

const packageMgr::BagItem* itemAt(int index)
{
	return index >= 1 && index <= std::ssize(propTable) ? &propTable[static_cast<std::size_t>(index - 1)]
														: nullptr;
}

void showRow(int row, Node& cells)
{
	for (const NodePtr& cell : cells.children())
	{
		const int index = row * cells_in_a_row + cell->tag;
		const packageMgr::BagItem* item = itemAt(index);
		memberOf(*cell, "button")->tag = index;
		cell->play(item ? "Timeline2" : "Timeline1");
		if (!item)
			continue;
		setPicture(*cell, "icon", item->info->Icon);
		setNumber(*cell, "count", item->Count);
	}
}

void showItems()
{
	propTable = g_client.player->mPackageMgr.getAllPackageData();
	const int rows = (static_cast<int>(propTable.size()) + cells_in_a_row - 1) / cells_in_a_row;
	bag.show("empty", propTable.empty());
	bag.show("hint", !propTable.empty());
	if (auto* list = bag.member<ListView>("list"))
		list->showRows(std::max(rows, fewest_rows), showRow);
}

void itemWasUsed(std::int64_t item, std::int64_t)
{
	win17_11_close();
	showItems();
	gRefreshTopBarHandler();
	if (staminaOf(item) > 0)
		dailyanimation3(middle_of_screen);
}

void closeBag()
{
	bag.remove();
}
}

void XCmenuhomepageSelector27_122(int index, Button*)
{
	const packageMgr::BagItem* item = itemAt(index);
	if (!item)
		return;
	const bool usable_here = item->sold && !item->sold->IsUseInGame;
	win17_11_init(item->DataId, usable_here ? Win1711Type::kUseItem : Win1711Type::kExplainItem);
}

void win03_init()
{
	bag.open("Gui03", {.onClose = closeBag});
	if (!bag)
		return;
	showItems();
	showPurse(bag);
	followData(bag, showItems);
	usePropCallback.borrow(bag, itemWasUsed);
}

void loadBag()
{
	propTable.clear();
	declareVar("XCmenuhomepageSelector03_01", closeBag);
	declareVar("XCmenuhomepageSelector27_122", XCmenuhomepageSelector27_122);
}
