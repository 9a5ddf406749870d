#include "world_map/badges.h"

#include "core/clock.h"
#include "player/client.h"
#include "player/goods/basic_slots.h"
#include "player/news/server_config.h"
#include "player/news/time_windows.h"
#include "player/player.h"
#include "player/progress/activities.h"
#include "player/social/mails.h"
#include "rules/calendar.h"
#include "rules/cooldown_ids.h"
#include "rules/shop/products.h"
#include "runtime/player.h"
#include "runtime/screens/events.h"
#include "runtime/screens/rewards.h"
#include "runtime/state/map_table.h"
#include "runtime/ui/following.h"
#include "runtime/ui/layouts.h"
#include "world_map/edge.h"
#include "world_map/map_screen.h"
#include "world_map/offers.h"
#include "world_map/update_buttons.h"

#include <algorithm>
#include <string>

namespace
{
constexpr int level_of_first_gift = 1006;
constexpr int last_level_without_festival = 1010;
constexpr int last_level_without_events = 1020; // from then on the player may look at what is ahead
constexpr int last_level_without_rating = 1020;
constexpr int gold_packs = 5;
constexpr std::int64_t most_mails_shown = 99;

constexpr Point finger_place{5, -50};

bool hasRecord(std::int64_t id)
{
	return g_client.player->mCooldownMgr.GetCoolDownInfoByID(id) != nullptr;
}

// Some pack of gold still comes double.
void refreshFirstPurchaseDot()
{
	Node& dot = *gui27_Table.gameLayer->member("first_purchase");
	dot.visible = false;
	for (int pack = 1; pack <= gold_packs; ++pack)
		dot.visible = dot.visible || GetBasicInfo().isFirstPurchase(pack);
	playUnlessPlaying(dot, "Timeline1");
}

void pointAtFirstGift()
{
	Node& gifts = *mapButton(MapButton::gifts);
	if (getIsGetFirstChargeGift(1) || getFirstMaxMapID() != level_of_first_gift)
		return;
	const NodePtr finger = getLayoutNode("Help06", finger_place);
	gifts.addChild(finger);
	finger->play("Timeline2");
	gui27_Table.pnlArrow = finger.get();
}

void refreshMailBadge()
{
	const Node& mail = *mapButton(MapButton::mail);
	const std::int64_t count = getAllMailCount();
	show(mail, "dot", count > 0);
	setText(mail, "dot/count", count > most_mails_shown ? "99+" : std::to_string(count));
}

void refreshDiscountBadge()
{
	const bool is_sunday = weekdayOf(wallSeconds()) == SUNDAY;
	showMapButton(MapButton::discount, is_sunday || hasTimedSales());
	playUnlessPlaying(*mapButton(MapButton::discount), is_sunday ? "Sunday" : "Timeline1");
}
}

// The small package is always there, and so no news.
bool hasTimedSales()
{
	const auto sales = g_client.player->mPackageMgr.getAllBillingLimitTimeDiscountPackageData();
	return std::ranges::any_of(sales, [](const MallRow* sale) { return sale->ItemId != small_sale_package; });
}

void refreshRateButton()
{
	if (gui27_Table.gameLayer)
		showMapButton(MapButton::rate,
			getFirstMaxMapID() > last_level_without_rating && !GetBasicInfo().ratedThisVersion());
}

void refreshSpringFestivalEntry()
{
	if (!gui27_Table.gameLayer)
		return;
	const bool is_open =
		checkActivityOpen(SPRING_FESTIVAL_ACTIVITY) && getFirstMaxMapID() > last_level_without_festival;
	showMapButton(MapButton::festival, is_open);
	letMapButtonCall(MapButton::festival, is_open);
	const ActivityRecord* last_stage = g_client.player->mActMgr.getUnit(last_festival_level);
	const bool is_done = last_stage && last_stage->record == 1 && hasRecord(COOL_EVENT_SPRING_REWARD);
	showMapButtonDot(MapButton::festival, !is_done);
}

void refreshNewTips()
{
	showMapButton(MapButton::events, getFirstMaxMapID() > last_level_without_events);
	refreshAppNews();
	pointAtFirstGift();
}

void offerLuckyDraw()
{
	if (checkActivityOpen(LIMIT_ACTIVITY_DRAWGIFT) && !hasRecord(COOL_EVENT_ACTIVITY_GIFT))
		showDrawGiftUI(gui27_Table.gameLayer.get());
}

void refreshAllBadges()
{
	if (!gui27_Table.gameLayer || !g_client.player) // the store also tells when it goes with the whole game
		return;
	refreshFirstPurchaseDot();
	refreshMailBadge();
	refreshDiscountBadge();
	refreshSpringFestivalEntry();
	refreshRateButton();
	refreshDailyVideoLabel();
	gui27refreshVip();
	checkMissionBtnIsShow();
}

void removeFirstPurchaseFinger()
{
	if (gui27_Table.pnlArrow)
		gui27_Table.pnlArrow->remove();
}

void keepBadgesFresh()
{
	gRefreshTopBarHandler.set(mapVisit(), showPVEBasicInfor);
	mainSceneMailRefreshCallback.set(mapVisit(),
		[]
		{
			refreshAllBadges();
			refrshAllTips();
		});
	for (CallbackSlot<>* told : {&mainSceneLimitRefreshCallback, &getSFRewardCallback,
			 &mainSceneActivityListCallback, &AdsRewardGetCallBack1})
		told->set(mapVisit(), refreshAllBadges);
}
