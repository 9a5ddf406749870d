#include "rewards/reward_center.h"

#include "core/clock.h"
#include "core/steps.h"
#include "engine/settings.h"
#include "player/client.h"
#include "player/goods/basic_slots.h"
#include "player/player.h"
#include "rewards/videos.h"
#include "rules/calendar.h"
#include "rules/shop/gifts.h"
#include "rules/shop/items.h"
#include "rules/shop/mall.h"
#include "rules/shop/products.h"
#include "rules/shop/purchases.h"
#include "runtime/names.h"
#include "runtime/screens/payments.h"
#include "runtime/screens/rewards.h"
#include "runtime/screens/shop.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/map_table.h"
#include "runtime/state/setting_keys.h"
#include "runtime/text/formats.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/counting.h"
#include "runtime/ui/following.h"
#include "runtime/ui/resting.h"
#include "runtime/ui/tips.h"

#include <algorithm>
#include <array>

namespace
{
// By the tags of their tabs and their contents.
enum class Page
{
	vip_pack = 2,
	super_pack = 3,
	gold = 4,
	membership = 5,
	newbie_pack = 6,
	first_gift = 7,
	sunday = 8
};
constexpr std::array page_order = {Page::first_gift, Page::newbie_pack, Page::membership, Page::gold,
	Page::vip_pack, Page::super_pack, Page::sunday};

constexpr int tabs_in_sight = 3;
constexpr float tab_step = 80;
constexpr int first_gift_tier = 1;
constexpr double pack_flies_after = 0.8;

constexpr int text_member_for_a_month = 1358;
constexpr int text_member_for_good = 1364;

Popup center;
std::vector<Page> pages; // on offer now
int current = 1;         // a place among them, from 1
StepId countdown = 0;

void redraw();

// --- What is on offer.

// 0 for a page that sells none.
int packOn(Page page)
{
	switch (page)
	{
	case Page::vip_pack:
		return GIFT_VIP;
	case Page::super_pack:
		return GIFT_SUPER;
	case Page::newbie_pack:
		return GIFT_NEWBIE;
	default:
		return 0;
	}
}

bool isOnOffer(Page page)
{
	if (page == Page::first_gift)
		return !getIsGetFirstChargeGift(first_gift_tier);
	if (page == Page::sunday)
		return isSunday(wallSeconds());
	return packOn(page) == 0 || !g_client.player->mPackageMgr.isGiftBought(packOn(page));
}

// 0 for what is not paid with gold.
std::int64_t goldPriceOf(Page page)
{
	if (page == Page::sunday)
		return priceOfOnePiece(*mallRow(getIDWithDataId(ENERGY_ITEM)));
	return packOn(page) != 0 ? GiftPackage(packOn(page))->price : 0;
}

Page currentPage()
{
	return pages[static_cast<std::size_t>(current - 1)];
}

int pageCount()
{
	return static_cast<int>(pages.size());
}

// 0 for one that is not on offer.
int placeOf(Page page)
{
	const auto found = std::ranges::find(pages, page);
	return found == pages.end() ? 0 : static_cast<int>(found - pages.begin()) + 1;
}

void rebuild()
{
	pages.assign(page_order.begin(), page_order.end());
	std::erase_if(pages, [](Page page) { return !isOnOffer(page); });
	current = 1;
	redraw();
}

void turnTo(int place)
{
	if (place >= 1 && place <= pageCount())
		current = place;
	redraw();
}

// The page that the player reads stays, as long as it is on offer.
void rebuildAroundPage()
{
	const Page read = currentPage();
	rebuild();
	turnTo(placeOf(read));
}

// --- What it shows.

Node& partOf(const char* group, Page page)
{
	return *center.member(group)->child(static_cast<int>(page));
}

// The strip follows the current page until its last places are in sight.
int firstTabInSight()
{
	const int last_first = (pageCount() - 1) / tabs_in_sight * tabs_in_sight + 1;
	return current <= tabs_in_sight ? 1 : std::min(current, last_first);
}

void showTab(Page page)
{
	Node& tab = partOf("tabs", page);
	const int place = placeOf(page);
	const int slot = place - firstTabInSight() + 1;
	show(tab, "chosen", place == current);
	tab.position.x = tab_step * static_cast<float>(slot);
	tab.visible = place != 0 && slot >= 1 && slot <= tabs_in_sight;
}

void showAction(Page page)
{
	center.show("claim", page == Page::first_gift);
	center.show("buy_for_gold", goldPriceOf(page) > 0);
	center.setNumber("buy_for_gold/amount", goldPriceOf(page));
	center.show("buy_for_money", page == Page::newbie_pack);
}

void showMembership()
{
	basicInfo& basic = GetBasicInfo();
	center.show("member", basic.getIsVIP2());
	center.show("no_member", !basic.getIsVIP2());
	center.show("lasting", basic.getVip2LeftTime() <= 0);
	center.show("days", basic.getVip2LeftTime() > 0);
	center.setText("days", textWith(text_days_of_membership, {basic.getVip2LeftTime()}));
	center.enable("turn_wheel", basic.IsCanGetVIP2Reward());
	center.show("claimed", !basic.IsCanGetVIP2Reward());
}

void showTimeLeft(std::int64_t midnight)
{
	if (!g_client.player)
		return;
	const auto left = static_cast<int>(midnight - wallSeconds());
	if (left <= 0 || !isSunday(wallSeconds()))
		return rebuild();
	center.setText("clock", text(text_ends_in) + getTimeFromSeconed(left));
}

void countDownSunday()
{
	cancelStep(countdown);
	if (placeOf(Page::sunday) == 0)
		return;
	const std::int64_t midnight = midnightOf(wallSeconds(), 1);
	countdown = every(1, center.lifetime(), [midnight] { showTimeLeft(midnight); });
	showTimeLeft(midnight);
}

void redraw()
{
	if (!center)
		return;
	center.show("previous", current > 1);
	center.show("next", current < pageCount());
	for (const Page page : page_order)
	{
		showTab(page);
		partOf("pages", page).visible = page == currentPage();
	}
	showAction(currentPage());
	showGoldPacksOfGooglePlay(*center.member("gold_packs"));
	center.show("no_ads", isAdvertisingOn());
	showMembership();
	countDownSunday();
}

void fillPages()
{
	for (const Page page : page_order)
	{
		memberOf(partOf("tabs", page), "button")->tag = static_cast<int>(page);
		if (const GiftPack* pack = GiftPackage(packOn(page)))
			showGoods(*memberOf(partOf("pages", page), "goods"), pack->reward, pack->stamina);
	}
	showGoods(
		*memberOf(partOf("pages", Page::first_gift), "goods"), FirstChargePackage(first_gift_tier)->reward());
	center.setText("power_magic", itemInfo(ENERGY_ITEM)->Name);
	center.setText("power_magic_opens_at", opensAt(ENERGY_ITEM));
	center.show("one_power_magic", opensAt(ENERGY_ITEM).empty());
	center.setText("buy_for_money/amount", priceOfNewbiePack());
	center.setNumber("month/amount", vip2_month_price);
	center.setNumber("for_good/amount", vip2_price);
}

// --- Taking and buying.

void act()
{
	const Page page = currentPage();
	if (!GetBasicInfo().hasGold(goldPriceOf(page)))
	{
		showTip(text_no_gold);
		turnRewardCenterToGold();
	}
	else if (page == Page::first_gift)
		GetBasicInfo().SendGetFirstChargeGift(first_gift_tier);
	else if (page == Page::sunday)
		buyPowerMagic([] { center.close(); });
	else if (packOn(page) != 0)
		buyGiftPack(packOn(page));
}

void claimMembersReward()
{
	basicInfo& basic = GetBasicInfo();
	const std::int64_t now = wallSeconds();
	if (!basic.hasVIP2Benefits())
		joinVip2();
	else if (basic.IsInInfiniteStamina(now).running)
		showTip(text_energy_unlimited);
	else if (basic.getStamina(now) > basic.getMaxStamina())
		showTip(text_energy_full);
	else
		basic.GetVIP2Reward(now);
}

// --- What has come of it.

void packWasBought(std::int64_t gift, std::int64_t)
{
	showTip(text_pack_bought);
	holdScreensFor(pack_flies_after);
	holdBalances(pack_flies_after);
	after(pack_flies_after, appLifetime(), [gift] { flyPackIn(gift); });
	rebuild();
}

void playerHasJoined()
{
	showTip(GetBasicInfo().getVip2LeftTime() != 0 ? text_member_for_a_month : text_member_for_good);
	redraw();
}

void membersRewardHasCome(std::int64_t result, const Value& extra)
{
	showVip2Reward(result, extra);
	redraw();
}

void firstGiftWasTaken(std::int64_t tier)
{
	if (gui27_Table.pnlArrow)
		gui27_Table.pnlArrow->remove();
	gRefreshTopBarHandler();
	if (const FirstChargeTier* gift = FirstChargePackage(tier))
		jumpanimation(middle_of_screen, 0, gift->reward().gold, idsOf(gift->items));
	rebuild();
}

void itemWasBought(std::int64_t item)
{
	if (isSunday(wallSeconds()) && item == ENERGY_ITEM)
	{
		showTip(text_power_magic_bought);
		jumpanimation(middle_of_screen, 0, 0, {ENERGY_ITEM},
			[]
			{
				XCMenu04_01();
				showBuyPowerMagicSuc();
			});
	}
	setSetting(setting_key::sunday_gift_time, wallSeconds());
	saveSettings();
}

void goldWasBought()
{
	rebuild();
	gRefreshTopBarHandler();
	PaymentInfo.clear();
}

void listen()
{
	useGiftCallback.borrow(center, packWasBought);
	buyVIP2Callback.borrow(center, playerHasJoined);
	getVIP2RewardCallback.borrow(center, membersRewardHasCome);
	firstChangeCallback.borrow(center, firstGiftWasTaken);
	buyItemInGameCallback.borrow(center, itemWasBought);
	storeBuyCallback.borrow(center, goldWasBought);
}
}

void showRewardCenter()
{
	center.open("Gui34", {.parent = gui27_Table.gameLayer.get(), .backKey = false});
	if (!center)
		return;
	showPurse(center);
	fillPages();
	rebuild();
	listen();
	followData(center, rebuildAroundPage);
	basicInfo& basic = GetBasicInfo();
	if (!isOnOffer(Page::first_gift) && basic.getIsVIP2() && basic.IsCanGetVIP2Reward())
		turnTo(placeOf(Page::membership));
}

void showMembersReward()
{
	showRewardCenter();
	turnTo(placeOf(Page::membership));
	bubbleWasFollowed(setting_key::vip_bubble_day);
}

void turnRewardCenterToGold()
{
	turnTo(placeOf(Page::gold));
}

void loadRewardCenter()
{
	countdown = 0;
	declarePurchase("Menu34_1", act, [](int) { return !center || currentPage() != Page::first_gift; });
	declareVar("Menu34_2", [] { center.close(); });
	declareVar("Menu34_3", [](int page, Button*) { turnTo(placeOf(static_cast<Page>(page))); });
	declareVar("Menu34_100", [] { turnTo(current - 1); });
	declareVar("Menu34_200", [] { turnTo(current + 1); });
	declareVar("XCMenu09_34", claimMembersReward);
}
