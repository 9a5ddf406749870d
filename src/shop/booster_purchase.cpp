#include "shop/booster_purchase.h"

#include "player/client.h"
#include "player/player.h"
#include "rules/shop/gifts.h"
#include "rules/shop/items.h"
#include "runtime/names.h"
#include "runtime/screens/shop.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/resting.h"
#include "shop/booster_showcase.h"
#include "shop/purse.h"

namespace
{

Popup popup;
Handle<Node> demo;
int item_on_sale = 0;

void showSize(const std::string& size, const Bought& offered)
{
	popup.setText(size + "/count", std::to_string(offered.pieces) + text(text_pieces));
	popup.setNumber(size + "/price/amount", offered.gold);
}

void buy(bool pack)
{
	if (!GetBasicInfo().hasGold(InGameItemConfig(item_on_sale)->purchase(pack).gold))
		return offerGold();
	g_client.player->mPackageMgr.buyItemInGame_NEW(item_on_sale, pack);
}
}

void showItemBuyInGame(int item)
{
	const InGamePrice* prices = InGameItemConfig(item);
	const ItemInfo* info = itemInfo(item);
	if (!prices || !info)
		return;
	item_on_sale = item;
	popup.open("Gui18.09", {.backKey = false});
	if (!popup)
		return;
	popup.setText("frame/title", info->Name);
	popup.setText("note", info->Note.substr(info->Note.starts_with(' ')));
	popup.setPicture("icon", info->Icon);
	popup.setPicture("large_icon", info->Icon);
	showSize("one", prices->purchase(false));
	showSize("pack", prices->purchase(true));
	crossOut(*popup, "usual", prices->price * prices->count);
	demo = layOutDemo(popup, item);
	popup.show("no_demo", !demo);
	showPurse(popup);
}

void playDemoOfPurchase()
{
	if (!popup || !demo)
		return;
	playDemo(popup, *demo,
		[]
		{
			demo->play("Timeline1");
			popup.member("showcase")->play("Timeline1");
		});
}

void XCMenu1809_01()
{
	popup.remove();
}

void loadBoosterPurchase()
{
	declareVar("XCMenu1809_01", XCMenu1809_01);
	declarePurchase("XCMenu1809_02", [] { buy(false); });
	declarePurchase("XCMenu1809_03", [] { buy(true); });
}
