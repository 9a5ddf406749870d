#include "cards/item_draw.h"

#include "cards/equipment.h"
#include "cards/growth.h"
#include "cards/screen_parts.h"
#include "player/client.h"
#include "player/player.h"
#include "rules/cards/equipment.h"
#include "runtime/text/formats.h"
#include "runtime/text/texts.h"
#include "runtime/ui/following.h"
#include "runtime/ui/resting.h"
#include "runtime/ui/tips.h"

namespace
{
constexpr int text_open_a_box = 1289;
constexpr int text_spend = 1290;
constexpr int text_coins_for_a_draw = 1291;
constexpr int text_gold_for_a_draw = 1292;
constexpr int text_no_box = 1293;
constexpr int text_result_titles = 2766; // in the order of `DrawResult`

struct DrawData
{
	int kind = plain_draw;
	std::int64_t coin_gain = 0;
	std::int64_t boxes_held = 0;             // when the question was put
	std::optional<std::int64_t> made_before; // the number of draws before one whose result is still due
};
DrawData draw;

Popup pnlDraw;
Popup pnlItemGetAnima;
Popup pnlItemGet;

Draws drawsSoFar()
{
	return drawsOf(g_client.player->mCooldownMgr.units);
}

// --- asking ---

void askToDraw(int kind, std::string question, std::string_view chest)
{
	draw.kind = kind;
	draw.boxes_held = drawsSoFar().Box;
	pnlDraw.open("Gui10.3");
	pnlDraw.setText("question", std::move(question));
	pnlDraw.setPicture("chest", chest);
	offerLessonSteps(1014, 1019);
}

std::string questionToSpend(std::int64_t price, int currency_text)
{
	return text(text_spend) + getCommaNumberString(price) + text(currency_text);
}

void drawWithBox()
{
	if (drawsSoFar().Box < costBox)
		return showTip(text_no_box);
	askToDraw(plain_draw, text(text_open_a_box), "Equipment_chest");
}

void drawForCoins()
{
	if (affords({false, ItemRandomCost.Money}))
		askToDraw(plain_draw, questionToSpend(ItemRandomCost.Money, text_coins_for_a_draw), "Item17");
}

// A player who holds exactly one item is asked even with too little gold. The server still wants its price.
void drawForGold()
{
	if (getItemsNum() == 1 || affords({true, ItemRandomCost.Gold}))
		askToDraw(
			gold_draw, questionToSpend(ItemRandomCost.Gold, text_gold_for_a_draw), "Equipment_chest_gold");
}

void confirmDraw()
{
	if (!draw.made_before)
		draw.made_before = drawsSoFar().made;
	GetItemMgr().sendItemGetRequest(draw.kind, closeDrawConfirmation);
}

// --- the result ---

void closeResult()
{
	offerLessonSteps(1016, 1021);
	pnlItemGet.close();
	pnlItemGetAnima.close();
	pnlDraw.close();
}

void showResult(DrawResult result, const CommonItemData& item)
{
	pnlItemGet.open("Gui10.4", {.opening = "", .onClose = closeResult});
	pnlItemGet.setText("frame/title", text(text_result_titles + static_cast<int>(result) - 1));
	showItemTile(*pnlItemGet.member("tile"), item);
	pnlItemGet.setText("name", item.Name);
	pnlItemGet.show("new_item", result == DrawResult::new_item);
	pnlItemGet.show("upgrade", result == DrawResult::upgrade);
	pnlItemGet.show("coins", result == DrawResult::coins);

	pnlItemGet.setText("new_item/base_stat", statText(item.BaseStatsID));
	pnlItemGet.setText("new_item/stat", statText(item.StatsID));
	const CommonItemData before = getBaseItemDataWithDataId(item.DataId - 1).value_or(item);
	pnlItemGet.setText("upgrade/level", levelText(item.Level));
	pnlItemGet.setPercent("upgrade/bar", levelPercent(item));
	pnlItemGet.setText("upgrade/base_stat", statChangeText(before.BaseStatsID, item.BaseStatsID));
	pnlItemGet.setText("upgrade/stat", statChangeText(before.StatsID, item.StatsID));
	pnlItemGet.setText("coins/gain", "+" + getCommaNumberString(draw.coin_gain));
	pnlItemGet->play("open", [] { offerLessonSteps(1015, 1020); });
}

// The question stays open behind the chest, out of sight.
void openChest(DrawResult result, const EquipmentRecord& drawn)
{
	draw.made_before.reset();
	refreshTreasury();
	const std::optional<CommonItemData> item = getCommonItemDataWithUId(drawn.UId);
	if (!item)
		return closeDrawConfirmation();
	pnlDraw.show("panel", false);
	pnlItemGetAnima.open("Gui10.7", {.opening = "", .onClose = [] {}});
	pnlItemGetAnima->play("open", [result, item] { showResult(result, *item); });
	holdScreensWhile(*pnlItemGetAnima);
}

void newItemHasCome(const EquipmentRecord& item)
{
	GetItemMgr().newItemUIds.insert(item.UId);
	showAllItems();
	openChest(DrawResult::new_item, item);
}
}

void closeDrawConfirmation()
{
	pnlDraw.close();
}

// The server takes coins when no box is left, so a question about a box that has gone
// would name the wrong price.
void refreshDraw()
{
	if (draw.made_before && drawsSoFar().made > *draw.made_before)
		GetItemMgr().announceLastDraw();
	else if (drawsSoFar().Box != draw.boxes_held)
		closeDrawConfirmation();
}

void listenForDraws(const Popup& treasury)
{
	draw = {};
	itemGetAddCallback.set(treasury, newItemHasCome);
	itemGetModCallback.set(
		treasury, [](const EquipmentRecord& item) { openChest(DrawResult::upgrade, item); });
	itemGetMoneyCallback.set(
		treasury, [](const BasicRecord& old) { draw.coin_gain = GetBasicInfo().unit.Money - old.Money; });
	itemGetMoneyForItemCallback.set(
		treasury, [](const EquipmentRecord& item) { openChest(DrawResult::coins, item); });
}

void loadItemDraw()
{
	declareVar("XCmenuhomepageSelector10_01", drawWithBox);
	declareVar("XCmenuhomepageSelector10_09", drawForCoins);
	declareVar("XCmenuhomepageSelector10_02", drawForGold);
	declarePurchase("XCmenuhomepageSelector10_10", confirmDraw);
	declareVar("XCmenuhomepageSelector10_11", closeDrawConfirmation);
	declareVar("XCmenuhomepageSelector10_12", closeResult);
}
