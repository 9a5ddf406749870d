#include "shop/item_store.h"

#include "core/clock.h"
#include "engine/scene/actions.h"
#include "engine/scene/list_view.h"
#include "engine/scene/widgets.h"
#include "player/client.h"
#include "player/player.h"
#include "rules/calendar.h"
#include "runtime/names.h"
#include "runtime/screens/shop.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/map_table.h"
#include "runtime/text/formats.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/following.h"
#include "runtime/ui/resting.h"
#include "runtime/ui/tips.h"
#include "shop/bag.h"
#include "shop/gift_offers.h"
#include "shop/item_popup.h"
#include "shop/purse.h"

#include <algorithm>
#include <array>

namespace
{
constexpr int items_in_a_row = 3;
constexpr Size card_size{84, 96};
constexpr float card_corner = 14;
constexpr float card_step = 87;
constexpr float shelf_height = 100;
constexpr int packages_in_sight = 3;
constexpr float package_height = 89.5f;
constexpr Color sold_out_grey{120, 120, 120};
constexpr float faded = 0.5f; // opacity of what is sold out

constexpr float pop_seconds = 0.3f;
constexpr float next_flies_after = 0.12f;
constexpr float flight_seconds = 0.45f;
constexpr float goods_apart = 56;

constexpr int text_bought = 1322;

struct StoreData
{
	int tabIndex = items_tab;
	std::vector<const MallRow*> currTable;
};
StoreData win27_22Data;

Popup store, timed_sale;
const MallRow* on_sale = nullptr; // in that popup

const MallRow* entryAt(int index) // from 1
{
	const auto& table = win27_22Data.currTable;
	return index >= 1 && index <= std::ssize(table) ? table[static_cast<std::size_t>(index - 1)] : nullptr;
}

// --- Cells.

void showMark(const Node& cell, const std::string& mark)
{
	show(cell, "mark", !mark.empty());
	if (!mark.empty())
		setPicture(cell, "mark", mark);
}

// That of what is sold out is grey.
void showPriceButton(const Node& cell, bool for_sale)
{
	setPicture(cell, "ground", for_sale ? "Button_gold_small" : "Button_gold_small_disabled");
	memberOf(cell, "currency")->opacity = for_sale ? 1 : faded;
	dynamic_cast<Label&>(*memberOf(cell, "price")).on_grey = !for_sale;
}

void showItem(Node& cell, const MallRow& row)
{
	const std::int64_t remain = inventory().getRemainLimitCount(row.ItemId);
	const bool capped = remain > 0 || remain == sold_out;
	const ItemInfo& info = *itemInfo(row.ItemId);
	cell.play(remain > 0 || row.Price > row.DiscountPrice ? "Timeline2" : "Timeline1");
	setText(cell, "name", info.Name);
	setPicture(cell, "icon", info.Icon);
	Node& icon = *memberOf(cell, "icon");
	icon.color = remain == sold_out ? sold_out_grey : Color{};
	icon.opacity = remain == sold_out ? faded : 1;
	setText(cell, "count", "x" + std::to_string(row.Count));
	setPicture(cell, "currency", row.MoneyType == MALL_TYPE_MONEY ? "XCUI26_42.png" : "XCUI26_08.png");
	setText(cell, "price", getCommaNumberString(capped ? row.LimitPrice : row.DiscountPrice));
	crossOut(cell, "usual", row.Price);
	show(cell, "hot", row.HotSale);
	show(cell, "capped", remain > 0);
	show(cell, "sold_out", remain == sold_out);
	showPriceButton(cell, remain != sold_out);
	showMark(cell, remain > 0 ? row.LimitPic : remain == no_limit ? row.Discount : "");
}

// The card spans so many places, from the left. What it sells stays in its middle.
void stretchCard(Node& cell, int places)
{
	auto& card = dynamic_cast<Button&>(*memberOf(cell, "button"));
	const float more = card_step * static_cast<float>(places - 1);
	card.setBox({card_size.width + more, card_size.height}, card_corner);
	card.position.x = memberOf(card, "goods")->position.x = more / 2;
}

// An item that is alone on the last shelf has all of it.
void showShelf(int shelf, Node& cells)
{
	stretchCard(*cells.child(1), entryAt(shelf * items_in_a_row + 2) ? 1 : items_in_a_row);
	for (const NodePtr& cell : cells.children())
	{
		const int index = shelf * items_in_a_row + cell->tag;
		const MallRow* row = entryAt(index);
		cell->visible = row != nullptr;
		memberOf(*cell, "button")->tag = index;
		if (row)
			showItem(*cell, *row);
	}
}

void showPiece(Node& slot, const ItemCount& piece)
{
	slot.visible = true;
	setPicture(slot, "icon", itemInfo(piece.id)->Icon);
	setText(slot, "count", "x" + std::to_string(piece.count));
}

std::string daysLeft(const MallRow& row)
{
	const std::int64_t days = (inventory().getRemainLimitTime(row.ItemId) + ONE_DAY_SEC - 1) / ONE_DAY_SEC;
	return days > 0 ? std::to_string(days) + text(text_days) : text(text_sale_over);
}

void showPrices(const Node& card, const MallRow& row)
{
	const bool timed = isLimitTimeDiscountWithDataId(row.ItemId);
	setText(card, "name", itemInfo(row.ItemId)->Name);
	setNumber(card, "price/amount", timed ? row.LimitPrice : row.DiscountPrice);
	crossOut(card, "usual", row.Price);
	show(card, "clock", timed);
	if (timed)
		setText(card, "days", daysLeft(row));
}

void showPackage(int place, Node& card)
{
	const MallRow& row = *entryAt(place + 1);
	const std::vector<ItemCount>& contents = PackageConfig(row.ItemId);
	for (const NodePtr& slot : memberOf(card, "contents")->children())
		if (slot->tag <= std::ssize(contents))
			showPiece(*slot, contents[static_cast<std::size_t>(slot->tag - 1)]);
	showPrices(card, row);
	showMark(card, row.Discount);
	memberOf(card, "price/button")->tag = place + 1;
}

// --- Tabs.

std::vector<const MallRow*> tableOf(int tab)
{
	if (tab == items_tab)
		return inventory().getAllBillingData();
	const bool timed = tab == timed_tab;
	auto rows = timed ? inventory().getAllBillingLimitTimeDiscountPackageData()
					  : inventory().getAllBillingPackageData();
	std::ranges::sort(rows, {}, timed ? &MallRow::ItemId : &MallRow::ID);
	return rows;
}

void showTab()
{
	auto* list = store.member<ListView>("list");
	if (!list)
		return;
	const int tab = win27_22Data.tabIndex;
	win27_22Data.currTable = tableOf(tab);
	const auto entries = static_cast<int>(win27_22Data.currTable.size());
	for (const NodePtr& item : store.member("tabs")->children())
		show(*item, "chosen", item->tag - 1 == tab);
	store.show("no_sale", tab == timed_tab && entries == 0);
	// Power magic brings a free hour on Sundays, but not when it comes in a package.
	const bool brings_hour = isSunday(wallSeconds()) &&
		std::ranges::count(win27_22Data.currTable, ENERGY_ITEM, &MallRow::ItemId) > 0;
	store.show("weekend", brings_hour);
	store.show("weekday", !brings_hour);

	list->draggable = tab != privileges_tab || entries > packages_in_sight;
	list->row_layout = tab == items_tab ? "Shop_shelf" : tab == timed_tab ? "Gui18.04" : "Shop_package";
	list->row_length = tab == items_tab ? shelf_height : package_height;
	if (tab == items_tab)
		list->showRows((entries + items_in_a_row - 1) / items_in_a_row, showShelf);
	else
		list->showRows(entries, showPackage);
}

void redraw()
{
	store.show("gifts", isShowBuyButton());
	showTab();
}

void chooseTab(int tag, Button*)
{
	win27_22Data.tabIndex = tag - 1;
	showTab();
	if (auto* list = store.member<ListView>("list"))
		list->setOffset(0);
}

// --- Buying.

void openEntry(int index, Button*)
{
	if (const MallRow* row = entryAt(index))
		win17_11_init(row->ItemId);
}

void openUnlessSoldOut(int index, Button* button)
{
	const MallRow* row = entryAt(index);
	if (row && inventory().getRemainLimitCount(row->ItemId) == sold_out)
		return showTip(text_sold_out);
	openEntry(index, button);
}

void flyIntoBag(const MallRow& row)
{
	Node* bag = store.member("bag");
	if (!bag)
		return;
	const std::vector<ItemCount> goods = mallGoods(row, 1);
	float place = 0;
	for (const ItemCount& piece : goods)
	{
		const auto flyer = std::make_shared<Sprite>(itemInfo(piece.id)->Icon);
		flyer->position = {(place - static_cast<float>(goods.size() - 1) / 2) * goods_apart, -50};
		flyer->scale = {};
		bag->parent()->addChild(flyer);
		flyer->run(sequence(overshoot(scaleTo(pop_seconds, 1.4f)), wait(next_flies_after * ++place),
			together(easeIn(curveTo(flight_seconds, {bag->position.x, 20}, bag->position)),
				easeIn(scaleTo(flight_seconds, 0.4f))),
			call([bag]
				{ bag->run(sequence(squashTo(0.08f, {1.3f, 0.8f}), overshoot(squashTo(0.2f, {1, 1})))); }),
			removeNode()));
	}
}

void purchaseWasAnswered(bool bought, std::int64_t item)
{
	win17_11_close();
	showTab();
	gRefreshTopBarHandler();
	if (!bought)
		return; // the player has been told why
	showTip(text_bought);
	if (isSunday(wallSeconds()) && item == ENERGY_ITEM)
	{
		if (!buyItemInGameCallback) // else the map celebrates
			jumpanimation(middle_of_screen, 0, 0, {ENERGY_ITEM}, showBuyPowerMagicSuc);
	}
	else if (const MallRow* row = mallRow(getIDWithDataId(item)))
	{
		flyIntoBag(*row);
	}
}

void closeStore()
{
	store.remove();
}

// --- One timed package.

// The tags of the slots that one, two and three pieces stand in.
const std::array<std::vector<int>, 4> slots_for = {{{}, {11}, {13, 14}, {10, 11, 12}}};

void redrawTimedPackage()
{
	if (inventory().getRemainLimitTime(on_sale->ItemId) > 0)
		showPrices(*timed_sale, *on_sale);
	else
		XCmenuhomepageSelector18_21();
}

void packageWasAnswered(bool bought, std::int64_t)
{
	if (!bought || buyPropCallback3) // the calendar celebrates, while it is open
		return;
	XCmenuhomepageSelector18_21();
	showTip(text_bought);
}

void buyTimedPackage()
{
	if (!on_sale)
		return;
	if (!GetBasicInfo().hasGold(on_sale->LimitPrice))
		return offerGold();
	inventory().BuyGoods(on_sale->ID, 1, false, XCmenuhomepageSelector18_21);
}
}

void win27_22_init(int tab)
{
	store.open("Gui18", {.onClose = closeStore});
	if (!store)
		return;
	win27_22Data.tabIndex = tab;
	for (const NodePtr& item : store.member("tabs")->children())
		memberOf(*item, "button")->tag = item->tag;
	redraw();
	followData(store, redraw);
	showPurse(store);
	buyPropCallback.borrow(store, purchaseWasAnswered);
	store->on_exit = [] { mainSceneLimitRefreshCallback(); };
}

void win18_05_init(std::int64_t package)
{
	const auto sales = inventory().getAllBillingLimitTimeDiscountPackageData();
	const auto sale = std::ranges::find(sales, package, &MallRow::ItemId);
	if (sale == sales.end())
		return;
	timed_sale.open("Gui18.05", {.opening = "Buyitem1", .backKey = false});
	if (!timed_sale)
		return;
	on_sale = *sale;
	const std::vector<ItemCount>& contents = PackageConfig(package);
	if (contents.size() < slots_for.size())
		for (std::size_t i = 0; i < contents.size(); ++i)
		{
			Node& slot = *timed_sale.member("contents")->child(slots_for[contents.size()][i]);
			showPiece(slot, contents[i]);
			setText(slot, "opens_at", opensAt(contents[i].id));
		}
	showPrices(*timed_sale, *on_sale);
	showPurse(timed_sale);
	buyPropCallback.borrow(timed_sale, packageWasAnswered);
	followData(timed_sale, redrawTimedPackage);
}

void XCmenuhomepageSelector18_21()
{
	timed_sale.remove();
	on_sale = nullptr;
}

void loadItemStore()
{
	win27_22Data = {};
	on_sale = nullptr;
	declareVar("XCmenuhomepageSelector27_115", closeStore);
	declareVar("XCmenuhomepageSelector27_138", chooseTab);
	declareVar("XCmenuhomepageSelector27_116", chooseTab);
	declareVar("XCmenuhomepageSelector27_117", chooseTab);
	declareVar("XCmenuhomepageSelector18_08", openUnlessSoldOut);
	declareVar("XCmenuhomepageSelector27_118", openUnlessSoldOut);
	declareVar("XCmenuhomepageSelector27_120", openUnlessSoldOut);
	declareVar("XCmenuhomepageSelector18_09", openEntry);
	declareVar("XCmenuhomepageSelector27_119", showTab);
	declareVar("XCmenuhomepageSelector27_121", showTab);
	declareVar("XCmenuhomepageSelector27_123", showTab);
	declareVar("XCmenuhomepageSelector27_125", showTab);
	declareVar("XCmenuhomepageSelector27_124", XCmenuhomepageSelector27_122);
	declarePurchase("XCmenuhomepageSelector18_20", buyTimedPackage);
	declareVar("XCmenuhomepageSelector18_21", XCmenuhomepageSelector18_21);
}
