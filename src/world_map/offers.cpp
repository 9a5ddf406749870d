#include "world_map/offers.h"

#include "core/chance.h"
#include "core/clock.h"
#include "core/steps.h"
#include "engine/settings.h"
#include "player/client.h"
#include "player/goods/basic_slots.h"
#include "player/player.h"
#include "rules/calendar.h"
#include "rules/shop/gifts.h"
#include "rules/shop/items.h"
#include "runtime/edition.h"
#include "runtime/names.h"
#include "runtime/player.h"
#include "runtime/screens/rewards.h"
#include "runtime/screens/shop.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/map_table.h"
#include "runtime/state/setting_keys.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/following.h"
#include "runtime/ui/tips.h"
#include "world_map/map_screen.h"
#include "world_map/player_boat.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace
{
constexpr int first_level_with_offers = 1006; // and with the badge
constexpr int last_early_level = 1010;
constexpr int last_level_of_ladder = 1120;
constexpr int last_level_without_sunday = 1025;
constexpr std::int64_t sunday_offer_rests = 3600; // seconds after a purchase

constexpr int text_no_offers = 3317;

// Whether these greetings have come since the game was started.
bool member_was_welcomed = false;
bool showlimit = false; // Sunday's offer

// --- The gift button.

using Offer = void (*)();

void sayThereIsNothing()
{
	showTip(text_no_offers);
}

void firstGift()
{
	win08_init(1);
}

bool lacks(int gift)
{
	return !g_client.player->mPackageMgr.isGiftBought(gift);
}

// The first rung that fits is taken, and one of its offers by chance.
struct Rung
{
	bool fits;
	std::vector<Offer> offers;
};

std::vector<Rung> ladder(int level)
{
	const bool member = GetBasicInfo().getIsVIP2();
	const bool publisher_early = GetChannel() == Channel_Tovin && level <= last_early_level;
	const bool late = level > last_level_of_ladder;
	return {
		{!getIsGetFirstChargeGift(1), {firstGift}},
		{level < first_level_with_offers, {sayThereIsNothing}},
		{publisher_early, {member ? sayThereIsNothing : joinVip2}},
		{late && !member && lacks(GIFT_SUPER), {joinVip2, gui04_2Init}},
		{late && !member, {joinVip2}},
		{late && lacks(GIFT_SUPER), {gui04_2Init}},
		{late, {sayThereIsNothing}},
		{lacks(GIFT_VIP), {gui04_1Init}},
		{lacks(GIFT_SUPER), {gui04_2Init}},
		{lacks(GIFT_POWER), {sayThereIsNothing}}, // the third pack's turn: it is not sold at present
		{!member, {joinVip2}},
		{true, {sayThereIsNothing}},
	};
}

// --- The badge.

enum class BadgeState
{
	no_member,
	vip1,
	vip1_with_reward,
	vip2,
	vip2_with_reward
};

BadgeState badgeState()
{
	using enum BadgeState;
	basicInfo& basic = GetBasicInfo();
	if (basic.hasVIP2Benefits())
		return basic.IsCanGetVIP2Reward() ? vip2_with_reward : vip2;
	if (basic.getIsVIP1())
		return basic.IsCanGetVIP1Reward() ? vip1_with_reward : vip1;
	return no_member;
}

const char* timelineOf(BadgeState state)
{
	using enum BadgeState;
	return state == vip1            ? "Timeline1"
		: state == vip1_with_reward ? "Timeline3"
		: state == vip2_with_reward ? "Timeline4"
									: "Timeline2";
}

// The badge glints once a second, for members and others alike.
void glint()
{
	if (Node* medal = mapButton(MapButton::vip))
		medal->play("Timeline2");
}

void followBadge()
{
	vipRewardWaits() ? showMembersReward() : joinVip2();
}

// --- What is bought on top of the map.

void showStanding()
{
	gui27refreshVip();
	refreshBoat();
	showPVEBasicInfor();
}

void welcomeNewMember()
{
	hideVip2Buttons();
	jumpanimation(middle_of_screen, 0, 0, {});
	showStanding();
}

void celebrateItem(std::int64_t item)
{
	setSetting(setting_key::sunday_gift_time, wallSeconds());
	saveSettings();
	if (!isSunday(wallSeconds()) || item != ENERGY_ITEM)
		return;
	showTip(text_power_magic_bought);
	jumpanimation(middle_of_screen, 0, 0, {ENERGY_ITEM},
		[]
		{
			XCMenu04_01();
			showBuyPowerMagicSuc();
			showPVEBasicInfor();
		});
}
}

void chooseOffer()
{
	const int level = getFirstMaxMapID();
	if (getIsGetFirstChargeGift(1) && GetChannel() != Channel_Tovin && level > first_level_with_offers &&
		level <= last_early_level)
		popUpVip = false;
	const std::vector<Rung> rungs = ladder(level);
	const std::vector<Offer>& offers = std::ranges::find(rungs, true, &Rung::fits)->offers;
	offers[static_cast<std::size_t>(randomUpTo(static_cast<int>(offers.size())) - 1)]();
}

void gui27refreshVip()
{
	Node* medal = mapButton(MapButton::vip);
	if (!medal)
		return;
	const BadgeState state = badgeState();
	showMapButton(
		MapButton::vip, state != BadgeState::no_member || getFirstMaxMapID() >= first_level_with_offers);
	show(*medal, "reward", vipRewardWaits());
	if (state != BadgeState::no_member)
		playUnlessPlaying(*medal, timelineOf(state));
}

bool vipRewardWaits()
{
	basicInfo& basic = GetBasicInfo();
	return basic.getIsVIP2() && basic.IsCanGetVIP2Reward();
}

void welcomeMember()
{
	if (!std::exchange(member_was_welcomed, true) && GetBasicInfo().getIsVIP2())
		welcomeVip2();
}

void refrshVIPgift()
{
	if (std::exchange(showlimit, true))
		return;
	const bool rested = wallSeconds() - settingNumber(setting_key::sunday_gift_time) >= sunday_offer_rests;
	if (getFirstMaxMapID() > last_level_without_sunday && isSunday(wallSeconds()) && rested)
		greetWithSundayOffer();
}

void setupVipOnEntry()
{
	if (GetBasicInfo().getIsVIP1() && !settingBool("popvip"))
	{
		setSetting("popvip", true);
		saveSettings();
	}
	every(1, mapVisit(), glint);
	mainSceneFirstChargeCallback.set(mapVisit(), [](std::int64_t) { showStanding(); });
	mainScenebuyVIP2Callback.set(mapVisit(), welcomeNewMember);
	for (ResultSlot* slot : {&mainScenegetVIP1RewardCallback, &mainScenegetVIP2RewardCallback})
		slot->set(mapVisit(), [](std::int64_t, const Value&) { gui27refreshVip(); });
	buyItemInGameCallback.set(mapVisit(), celebrateItem);
}

void loadMapOffers()
{
	member_was_welcomed = showlimit = false;
	declareVar("XCMenu02_02", followBadge); // also on the gate's popup
}
