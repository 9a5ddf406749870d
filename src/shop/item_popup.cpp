#include "shop/item_popup.h"

#include "engine/scene/widgets.h"
#include "player/client.h"
#include "player/link/deferred_action.h"
#include "player/link/link.h"
#include "player/link/requests.h"
#include "player/player.h"
#include "runtime/names.h"
#include "runtime/screens/shop.h"
#include "runtime/text/formats.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/following.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/resting.h"
#include "shop/booster_showcase.h"
#include "shop/energy_popup.h"
#include "shop/offer_goods.h"
#include "shop/purse.h"

#include <algorithm>

namespace
{
constexpr std::int64_t most_at_once = 255;
constexpr float beside_mark = -88, in_place_of_mark = -120; // where the purchases left are told

constexpr int text_purchases_left = 1295;
constexpr int text_owned = 2384;

Popup popup;
Handle<Node> demo;
MallRow offer; // these two stay when the popup has gone
std::int64_t quantity = 1;

MallRow offerOf(std::int64_t item)
{
	if (const MallRow* row = mallRow(getIDWithDataId(item)))
		return *row;
	return {.ItemId = item, .MoneyType = MALL_TYPE_MONEY, .DiscountPrice = unlistedPrice(item)};
}

const char* timelineOf(Win1711Type mode)
{
	return mode == Win1711Type::kBuyItem ? "Buyitem"
		: mode == Win1711Type::kUseItem  ? "Useitem"
										 : "ExplainItem";
}

std::int64_t remain()
{
	return inventory().getRemainLimitCount(offer.ItemId);
}

std::int64_t total()
{
	return quantity * (remain() > 0 ? offer.LimitPrice : offer.DiscountPrice);
}

// --- What it shows.

void showDemo()
{
	if (popup && !demo && gui21_Data(offer.ItemId))
		demo = layOutDemo(popup, offer.ItemId);
}

void showOwned()
{
	popup.setText("owned", textWith(text_owned, {inventory().getItemCount(offer.ItemId)}));
}

void showItem(const ItemInfo& info, bool for_sale)
{
	const std::vector<ItemCount>& contents = PackageConfig(offer.ItemId);
	popup.setText("frame/title", info.Name);
	popup.setText("short_frame/title", info.Name);
	popup.setText("note", info.Note.substr(info.Note.starts_with(' ')));
	const std::string opens_at = opensAt(offer.ItemId);
	popup.show("later", !opens_at.empty());
	popup.setText("later/opens_at", opens_at);
	popup.setPicture("icon", info.Icon);
	popup.setPicture("large_icon", info.Icon);
	popup.setText("pack_size", for_sale ? "x" + std::to_string(offer.Count) : "");
	showOwned();
	popup.show("alone", contents.empty() && !gui21_Data(offer.ItemId));
	showGoods(popup, {.items = contents});
	showDemo();
}

void showBargain()
{
	const std::int64_t left = remain();
	const std::string mark = left > 0 ? offer.LimitPic : left == 0 ? std::string() : offer.Discount;
	popup.show("bargain", left > 0 || offer.Price > offer.DiscountPrice);
	popup.show("mark", !mark.empty());
	if (!mark.empty())
		popup.setPicture("mark", mark);
	popup.member("left")->position.x = mark.empty() ? in_place_of_mark : beside_mark;
	popup.setText(
		"left", left > 0 ? text(text_purchases_left) + std::to_string(left) + text(text_times) : "");
}

void showTotal()
{
	const std::int64_t left = remain();
	popup.setNumber("quantity", quantity);
	popup.setPicture("total/currency", offer.MoneyType == MALL_TYPE_MONEY ? "Coin" : "Gold");
	popup.setText("total/amount", getCommaNumberString(total()));
	crossOut(*popup, "usual", quantity * offer.Price);
	popup.enable("plus", left <= 0 || quantity < left);
	popup.member<Button>("minus")->showGrey(quantity == 1);
	popup.member<Button>("plus")->showGrey(quantity == (left > 0 ? left : most_at_once));
}

// --- What its buttons do.

void changeQuantity(int step)
{
	const std::int64_t left = remain();
	quantity = std::clamp<std::int64_t>(quantity + step, 1, left > 0 ? left : most_at_once);
	showTotal();
}

bool isStillOnSale()
{
	const bool has_ended =
		isLimitTimeDiscountWithDataId(offer.ItemId) && inventory().getRemainLimitTime(offer.ItemId) <= 0;
	return !has_ended && remain() != sold_out;
}

void redraw(bool for_sale)
{
	if (for_sale && !isStillOnSale())
		return win17_11_close();
	showOwned();
	showBargain();
	changeQuantity(0);
}

void confirm()
{
	// What was confirmed is bought, whatever the popup shows by the time that the link is back.
	const auto buy = [row = offer.ID, count = quantity]
	{ inventory().BuyGoods(row, count, false, win17_11_close); };
	if (!mayStartPurchase())
		return;
	if (offer.MoneyType == MALL_TYPE_MONEY)
	{
		if (!GetBasicInfo().hasMoney(total()))
			return win07_1_init(coin_page);
		return onceLinked(buy);
	}
	if (CheckNetConnected(true))
		GetBasicInfo().hasGold(total()) ? buy() : offerGold();
}

void use()
{
	if (hasRoomForEnergy())
		inventory().UseItem(offer.ItemId);
}
}

void win17_11_init(std::int64_t item, Win1711Type mode)
{
	const ItemInfo* info = itemInfo(item);
	if (!info)
		return;
	offer = offerOf(item);
	quantity = 1;
	popup.open("Gui18.03", {.onClose = win17_11_close});
	if (!popup)
		return;
	popup->play(timelineOf(mode));
	showItem(*info, mode == Win1711Type::kBuyItem);
	showBargain();
	showTotal();
	showPurse(popup);
	followData(popup, [mode] { redraw(mode == Win1711Type::kBuyItem); });
}

void win17_11_close()
{
	popup.remove();
}

std::int64_t getcurrBuyItemID()
{
	return offer.ID;
}

std::int64_t getBuyNum()
{
	return quantity;
}

void loadItemPopup()
{
	offer = {};
	quantity = 1;
	declareVar("XCmenuhomepageSelector17_10", win17_11_close);
	declareVar("XCmenuhomepageSelector17_11", use);
	declarePurchase("XCmenuhomepageSelector17_12", confirm);
	declareVar("XCmenuhomepageSelector17_13", [] { changeQuantity(-1); });
	declareVar("XCmenuhomepageSelector17_14", [] { changeQuantity(1); });
	declareVar("XCmenu18_01", showDemo);
	declareVar("XCMenuB18_02",
		[]
		{
			if (popup && demo)
				playDemo(popup, *demo);
		});
}
