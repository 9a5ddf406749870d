#include "shop/booster_showcase.h"

#include "board/codes.h"
#include "board/level.h"
#include "engine/scene/list_view.h"
#include "rules/shop/items.h"
#include "runtime/names.h"
#include "runtime/screens/shop.h"
#include "runtime/state/map_table.h"
#include "runtime/ui/layouts.h"
#include "shop/booster_purchase.h"

#include <vector>

namespace
{
struct Demo
{
	std::int64_t item;
	const char* layout;
};
constexpr Demo demos[] = {
	{more_time_item, "EffectB_10.8"},
	{reshuffle_item, "EffectB_10"},
	{hammer_item, "EffectB_10.5"},
	{wand_item, "EffectB_10.3"},
	{free_swap_item, "EffectB_10.4"},
	{more_moves_item, "EffectB_10.7"},
	{ENERGY_ITEM, "EffectB_10.1"},
	{more_time_item + one_level_copy, "EffectB_10.8"},
	{reshuffle_item + one_level_copy, "EffectB_10"},
	{egg_item, "EffectB_10.2"},
	{more_moves_item + one_level_copy, "EffectB_10.6"},
};

constexpr int demo_tag = 1;

Popup showcase;
int rows = 0;

void fillRow(Node& row, int item, int number)
{
	const ItemInfo& info = *itemInfo(item);
	setPicture(row, "icon", info.Icon);
	setText(row, "name", info.Name);
	setText(row, "note", info.Note.substr(info.Note.starts_with(' ')));
	memberOf(row, "stage")->addChild(getLayoutNode(gui21_Data(item)), 0, demo_tag);
	memberOf(row, "play")->tag = number;
}

void open(std::string_view layout, const std::vector<int>& items)
{
	showcase.open(layout);
	rows = static_cast<int>(items.size());
	if (auto* list = showcase.member<ListView>("list"))
		list->showRows(rows, [items](int index, Node& row)
			{ fillRow(row, items[static_cast<std::size_t>(index)], index + 1); });
}

void playAgainAndAgain(Node& demo)
{
	demo.play("Timeline2", [&demo] { playAgainAndAgain(demo); });
}

// One row plays, all others rest.
void playRow(int number)
{
	const ListView& list = *showcase.member<ListView>("list");
	for (int index = 0; index < rows; ++index)
		if (const Node* cell = list.cellAt(index))
		{
			const Node& row = *cell->child(index);
			const bool chosen = index + 1 == number;
			Node& demo = *memberOf(row, "stage")->child(demo_tag);
			show(row, "menu", !chosen);
			chosen ? playAgainAndAgain(demo) : demo.play("Timeline1");
		}
}

void closeShowcase()
{
	showcase.close();
}
}

const char* gui21_Data(std::int64_t item)
{
	for (const Demo& demo : demos)
		if (demo.item == item)
			return demo.layout;
	return nullptr;
}

void gui21_Init()
{
	const MapRecord* level = MapCondition(gui27_Table.wayPoint);
	const auto& offers = MapModle_Items(level && !level->gateStep ? pGAMETYPE_TIME : pGAMETYPE_STEP);
	open("Gui21", {offers[0].itemID, offers[1].itemID});
}

void gui21_1_Init()
{
	open("Gui21.1",
		{hammer_item, ENERGY_ITEM, wand_item, free_swap_item, reshuffle_item, more_moves_item,
			more_time_item});
}

NodePtr layOutDemo(Popup& popup, std::int64_t item)
{
	const char* layout = gui21_Data(item);
	popup.show("showcase", layout != nullptr);
	if (!layout)
		return nullptr;
	const NodePtr demo = getLayoutNode(layout);
	popup.member("showcase/resting")->addChild(demo);
	popup.member("showcase")->play("Timeline1");
	return demo;
}

void playDemo(Popup& popup, Node& demo, std::function<void()> then)
{
	popup.member("showcase")->stopTimeline();
	popup.show("showcase/menu", false);
	demo.play("Timeline2", std::move(then));
}

void loadBoosterShowcase()
{
	declareVar("XCmenuhomepageSelector21_01", closeShowcase);
	declareVar("XCmenuhomepageSelector21_02", closeShowcase);
	declareVar("XCMenuB10_01", [](int tag, Button*) { showcase ? playRow(tag) : playDemoOfPurchase(); });
	loadBoosterPurchase();
}
