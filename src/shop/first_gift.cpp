#include "shop/first_gift.h"

#include "player/client.h"
#include "player/goods/basic_slots.h"
#include "player/player.h"
#include "rules/define.h"
#include "rules/shop/gifts.h"
#include "rules/shop/products.h"
#include "rules/shop/purchases.h"
#include "runtime/edition.h"
#include "runtime/names.h"
#include "runtime/player.h"
#include "runtime/screens/account.h"
#include "runtime/screens/shop.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/map_table.h"
#include "runtime/text/texts.h"
#include "runtime/ui/following.h"
#include "runtime/ui/resting.h"
#include "runtime/ui/tips.h"
#include "shop/offer_goods.h"
#include "shop/purse.h"

namespace
{
constexpr int gift_tier = 1; // also the tag of its button
constexpr int membership_tag = 2;
constexpr int text_membership = 3067;
constexpr int text_membership_for_good = 3083;
constexpr int last_level_without_packs = 1010; // in the publisher's edition

Popup popup;
Handle<Node> firstChargeScene; // also while it closes

void showWhatIsLeft()
{
	const bool member = GetBasicInfo().getIsVIP2();
	popup.enable("take", !getIsGetFirstChargeGift(gift_tier));
	popup.show("join", !member);
	popup.show("joined", member);
	const bool for_a_month = GetBasicInfo().getVip2LeftTime() > 0;
	popup.setText("title_of_membership", text(for_a_month ? text_membership : text_membership_for_good));
}

void leadToVipPack()
{
	popUpVip = true;
	const bool too_early = GetChannel() == Channel_Tovin && getFirstMaxMapID() <= last_level_without_packs;
	if (!too_early && !g_client.player->mPackageMgr.isGiftBought(GIFT_VIP))
		gui04_1Init();
}

void flyGiftIn(std::int64_t tier)
{
	gRefreshTopBarHandler();
	showWhatIsLeft();
	const auto* gift = FirstChargePackage(tier);
	if (!gift)
		return;
	jumpanimation(middle_of_screen, 0, gift->reward().gold, idsOf(gift->items),
		[shown = popup]() mutable
		{
			const bool has_all = getIsGetFirstChargeGift(gift_tier) && GetBasicInfo().getIsVIP2();
			shown.close(has_all ? nullptr : leadToVipPack);
		});
}

void buyMembership()
{
	if (GetBasicInfo().getIsVIP2())
		return;
	if (!GetBasicInfo().hasGold(vip2_price))
		return sayGoldIsShort();
	GetBasicInfo().BuyVIP2UseGold([] { popup.close(); });
}

void choose(int tag, Button*)
{
	if (tag == gift_tier)
		GetBasicInfo().SendGetFirstChargeGift(gift_tier);
	else if (tag == membership_tag)
		buyMembership();
}
}

void win08_init(int variant)
{
	if (firstChargeScene)
		return;
	mainSceneFirstChargeCallback(0);
	popup.open("Gui08." + std::to_string(variant));
	if (!popup)
		return;
	firstChargeScene = popup.layer();
	showGoods(popup, FirstChargePackage(gift_tier)->reward());
	popup.setNumber("join/amount", vip2_price);
	showWhatIsLeft();
	showPurse(popup);
	followData(popup, showWhatIsLeft);
	firstChangeCallback.borrow(popup, flyGiftIn);
}

void loadFirstGift()
{
	declareVar("XCmenu08_01", [] { popup.close(); });
	declarePurchase("XCmenu08_02", choose, [](int tag) { return tag == membership_tag; });
	declareVar("XCmenu08_03", [] { win27_22_init(); });
}
