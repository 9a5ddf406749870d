#include "shop/energy_popup.h"

#include "board/game.h"
#include "core/clock.h"
#include "core/steps.h"
#include "engine/scene/widgets.h"
#include "engine/settings.h"
#include "player/client.h"
#include "player/goods/basic_slots.h"
#include "player/link/link.h"
#include "player/player.h"
#include "rules/cooldown_ids.h"
#include "rules/levels/level_results.h"
#include "rules/shop/purchases.h"
#include "runtime/edition.h"
#include "runtime/names.h"
#include "runtime/screens/events.h"
#include "runtime/screens/shop.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/map_table.h"
#include "runtime/text/energy_wait.h"
#include "runtime/text/formats.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/counting.h"
#include "runtime/ui/following.h"
#include "runtime/ui/resting.h"
#include "runtime/ui/tips.h"
#include "shop/gift_offers.h"
#include "shop/purse.h"

#include <algorithm>
#include <array>
#include <utility>

namespace
{
constexpr std::array energy_items{STAMINA_ITEM_1, STAMINA_ITEM_5, STAMINA_ITEM_FULL};
constexpr float pale = 0.5f; // a button that would bring nothing
constexpr float bar_seconds = 0.5f;
constexpr double look_every = 0.1;
constexpr std::int64_t rescue_rests = 6 * 3600;
constexpr const char* rescue_shown = "ShowMissionSceneOldTime";

constexpr int text_unlimited_for = 1324;
constexpr int text_until_next = 1325;
constexpr int text_none_owned = 1326;
constexpr int text_not_enough = 2180;
constexpr int text_level_costs = 2392;

struct EnergyData
{
	bool isGoingToStage = false;
	std::int64_t stamina = 0; // when it was looked at last
};
EnergyData win27_25Data;

Popup popup;

int itemOfRow(int row)
{
	return energy_items.at(static_cast<std::size_t>(row - 1));
}

std::int64_t owned(int row)
{
	const auto item = inventory().getCommonPackageDataWithID(itemOfRow(row));
	return item ? item->Count : 0;
}

// --- What it shows.

std::string clockLine()
{
	basicInfo& basic = GetBasicInfo();
	if (const auto unlimited = basic.IsInInfiniteStamina(wallSeconds()); unlimited.running)
		return text(text_unlimited_for) + getTimeFromSeconed(static_cast<int>(unlimited.seconds_left));
	const auto clock = basic.getStaminaAndRemainFullTimeAndNextRemainTime();
	return clock.until_full == 0
		? ""
		: getTimeFromSeconed(static_cast<int>(clock.until_next)) + text(text_until_next);
}

bool isUnlimited()
{
	return GetBasicInfo().IsInInfiniteStamina(wallSeconds()).running;
}

bool hasRoom()
{
	basicInfo& basic = GetBasicInfo();
	return !isUnlimited() && basic.getStamina(wallSeconds()) < basic.getMaxStamina();
}

// A refill and the items need room. Without it their buttons are pale, and say why when they are pressed.
void showRefills()
{
	const bool has_room = hasRoom();
	popup.member("price")->opacity = has_room ? 1 : pale;
	for (const NodePtr& card : popup.member("items")->children())
		memberOf(*card, "use")->opacity = has_room && owned(card->tag) > 0 ? 1 : pale;
}

// None is added in a free hour, so neither way is offered. A share's energy goes over the limit. A video's
// needs room: at a full bar its button is pale too, and says why.
void showFreeWays(bool unlimited, bool is_full)
{
	const bool can_share = !g_client.player->mCooldownMgr.GetCoolDownInfoByID(COOL_EVENT_SHARE_AWARD);
	popup.show("share", can_share);
	popup.enable("share", !unlimited);
	popup.enable("video", !unlimited);
	popup.member("share")->opacity = unlimited ? pale : 1;
	popup.member("video")->opacity = unlimited || is_full ? pale : 1;
	popup.member("video")->position.x = can_share ? -popup.member("share")->position.x : 0;
}

// Like the purse above it, it waits for the flames.
void showCount()
{
	if (!g_client.player)
		return;
	basicInfo& basic = GetBasicInfo();
	const std::int64_t most = basic.getMaxStamina();
	const long long stamina = toldOf(Balance::energy, basic.getStamina(wallSeconds()));
	const std::string line = std::to_string(stamina) + "/" + std::to_string(most);
	auto& label = *popup.member<Label>("count");
	if (label.text() == line)
		return;
	label.setText(line);
	popup.setPicture("flame", stamina >= most ? "XCUI27_21.png" : "XCUI27_25.png");
	popup.member<ProgressBar>("bar")->runTo(
		bar_seconds, 100 * std::min(static_cast<float>(stamina) / static_cast<float>(most), 1.0f));
}

void showEnergy()
{
	if (!popup || !g_client.player)
		return;
	basicInfo& basic = GetBasicInfo();
	const std::int64_t stamina = win27_25Data.stamina = basic.getStamina(wallSeconds());
	const std::int64_t most = basic.getMaxStamina();
	const bool unlimited = isUnlimited();
	const bool enough = stamina >= level_start_stamina || unlimited;
	const bool can_go = enough && win27_25Data.isGoingToStage;
	popup.setText("clock", clockLine());
	showFreeWays(unlimited, stamina >= most);
	showRefills();
	popup.show("go", can_go);
	popup.show("advice", !can_go);
	popup.setText("advice",
		enough ? textWith(text_level_costs, {level_start_stamina})
			   : text(text_not_enough) + energyWaitLine());
}

void showItems()
{
	if (!popup)
		return;
	for (const NodePtr& card : popup.member("items")->children())
	{
		const ItemInfo& info = *itemInfo(itemOfRow(card->tag));
		setPicture(*card, "icon", info.Icon);
		setText(*card, "name", info.Name);
		show(*card, "held", owned(card->tag) > 0);
		setNumber(*card, "held/count", owned(card->tag));
		memberOf(*card, "use")->tag = card->tag;
	}
	showRefills();
	popup.show("gifts", isShowBuyButton());
}

void energyMayHaveCome()
{
	const std::int64_t before = win27_25Data.stamina;
	showEnergy();
	showItems();
	gRefreshTopBarHandler();
	if (win27_25Data.stamina > before)
		dailyanimation3(middle_of_screen);
}

void itemWasBought()
{
	win17_11_close();
	showItems();
	gRefreshTopBarHandler();
}

// --- What its buttons do.

void refill()
{
	if (!hasRoomForEnergy())
		return;
	const bool android = TARGET_PLATFORM_ID == PLATFORM_ANDROID;
	const std::int64_t price = refillPrice(TARGET_PLATFORM_ID);
	if (!android && !CheckNetConnected(true))
		return;
	if (!GetBasicInfo().hasGold(price))
		return android ? offerGold() : win07_1_init(gold_page, price);
	GetBasicInfo().BuyStamina(wallSeconds());
}

void useItem(int row, Button*)
{
	if (owned(row) == 0)
		return showTip(text_none_owned);
	if (hasRoomForEnergy())
		inventory().UseItem(itemOfRow(row));
}

// The level's start takes what they cost.
bool areBoostersChosen()
{
	return std::ranges::any_of(std::array{1, 2, 3}, isOfferChosen);
}

void goToLevel()
{
	popup->on_exit = nullptr; // a player who goes on to a level needs no reminder
	popup.remove();
	startLevelOfPanel();
}

// --- A player who leaves without energy is reminded of the rescue.

bool isRescueDay(std::int64_t now)
{
	return std::ranges::any_of(g_client.player->mMissionMgr.units,
		[now](const auto& entry)
		{
			const MissionRecord& day = entry.second;
			return isUnsaved(day) && isRunning(day, now);
		});
}

void remindOfRescue()
{
	const std::int64_t now = wallSeconds();
	if (!gui27_Table.gameLayer || !g_client.player || GetBasicInfo().hasStamina(level_start_stamina, now) ||
		!isRescueDay(now) || now - settingNumber(rescue_shown) <= rescue_rests)
		return;
	setSetting(rescue_shown, now);
	saveSettings();
	gui20Init();
}

void popupHasLeft()
{
	win27_25Data.isGoingToStage = false;
	if (gui27_Table.gameLayer)
		after(0, gui27_Table.gameLayer->lifetime(), remindOfRescue);
}
}

bool hasRoomForEnergy()
{
	if (hasRoom())
		return true;
	showTip(isUnlimited() ? text_energy_unlimited : text_energy_full);
	return false;
}

void showFreeEnergy()
{
	showEnergy();
	gRefreshTopBarHandler();
	dailyanimation3(middle_of_screen);
}

void win27_25_init(bool going_to_level)
{
	popup.open("Gui27.25");
	if (!popup)
		return;
	win27_25Data.isGoingToStage = going_to_level;
	popup->on_exit = popupHasLeft;
	popup.setNumber("price/amount", refillPrice(TARGET_PLATFORM_ID));
	showCount();
	showEnergy();
	showItems();
	showPurse(popup);
	every(look_every, popup.lifetime(), showCount);
	every(1, popup.lifetime(), showEnergy);
	followData(popup, showItems);
	buyPropCallback2.set(popup, itemWasBought);
	usePropCallback.borrow(popup, [](std::int64_t, std::int64_t) { energyMayHaveCome(); });
	goldBuyStaminaCallback.set(popup, energyMayHaveCome);
}

void loadEnergyPopup()
{
	win27_25Data = {};
	declareVar("XCmenuhomepageSelector27_126", [] { popup.close(); });
	declarePurchase("XCmenuhomepageSelector27_127", refill);
	declareVar("XCmenuhomepageSelector27_128", [] {});
	declareVar("XCmenuhomepageSelector27_129", useItem);
	declareVar("XCmenuhomepageSelector27_130", [] {});
	declarePurchase("XCmenuhomepageSelector27_131", goToLevel, [](int) { return areBoostersChosen(); });
}
