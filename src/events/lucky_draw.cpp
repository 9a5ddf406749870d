#include "events/lucky_draw.h"

#include "core/steps.h"
#include "engine/settings.h"
#include "events/drawn_prizes.h"
#include "player/client.h"
#include "player/link/link.h"
#include "player/news/time_windows.h"
#include "player/player.h"
#include "rules/calendar.h"
#include "rules/cooldown_ids.h"
#include "rules/events/event_draws.h"
#include "runtime/names.h"
#include "runtime/screens/events.h"
#include "runtime/state/map_table.h"
#include "runtime/text/formats.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/tips.h"
#include "runtime/ui/wheel.h"

#include <cmath>
#include <memory>
#include <utility>

namespace
{
constexpr const char* waiting_prize = "savedType"; // a setting: drawn, and not yet claimed
constexpr int wheel_turns = 3;
constexpr int wheel_spins = 6;
constexpr int seconds_of_a_copy = ONE_DAY_SEC;

constexpr int text_spun_today = 1356;
constexpr int text_lasts_for = 1361;

struct LuckyDraw
{
	Popup drawGiftUINode; // the wheel
	Popup prize;          // asks for the share
	Popup handover;       // its button claims
	bool is_turning = false;
	int currentActivityGift = 0; // the row on which the wheel has come to rest
} draw;

bool isClaimedToday()
{
	return g_client.player->mCooldownMgr.GetCoolDownInfoByID(COOL_EVENT_ACTIVITY_GIFT) != nullptr;
}

// Else the player is told why not.
bool isPrizeToBeHad()
{
	if (!isClaimedToday())
		return isEventStillOpen(LIMIT_ACTIVITY_DRAWGIFT);
	showTip(text_spun_today);
	return false;
}

void keepWaitingPrize(int row)
{
	setSetting(waiting_prize, row);
	saveSettings();
}

void showPrize(const Node& card, const LuckyPrize& prize)
{
	const std::vector<ItemCount>& items = prize.reward.items;
	const char* amount = items.empty() ? "XCUI47_21" : items.front().count == 1 ? "XCUI47_19" : "XCUI47_20";
	setPicture(card, "prize/icon", prize.pic);
	setPicture(card, "prize/amount", amount);
	setText(card, "prize/caption", prizeName(prize.reward));
}

// --- The claim.

void closeWheel()
{
	if (!draw.is_turning)
		draw.drawGiftUINode.close();
}

// Without a link the prize waits.
void claimPrize()
{
	const LuckyPrize* prize = luckyPrize(draw.currentActivityGift);
	if (!prize || !isPrizeToBeHad())
		return;
	if (!CheckNetConnected())
		return showTip(text_no_link);
	setSetting(waiting_prize, 0); // saved together with the claim
	g_client.player->mPackageMgr.getActivityGift(prize->reward, std::exchange(draw.currentActivityGift, 0));
	draw.handover.close();
	draw.prize.close();
	draw.drawGiftUINode.close();
	flyPrizeIn(prize->reward);
}

void startCountdown(const Popup& handover)
{
	const auto show_time = [handover](int left)
	{ handover.setText("countdown", text(text_lasts_for) + getTimeFromSeconed(left)); };
	show_time(seconds_of_a_copy);
	every(1, handover.lifetime(),
		[show_time, left = std::make_shared<int>(seconds_of_a_copy)]
		{
			if (*left > 0)
				show_time(--*left);
		});
}

void showlimitItemGet()
{
	const LuckyPrize* prize = luckyPrize(draw.currentActivityGift);
	if (!prize || !gui27_Table.gameLayer)
		return claimPrize();
	draw.prize.close();
	draw.handover.open("Gui09.2.1", {.parent = gui27_Table.gameLayer.get()});
	showPrize(*draw.handover, *prize);
	draw.handover.setPicture("sector", prize->name);
	const bool lapses = lastsOneDay(prize->reward);
	draw.handover.show("countdown", lapses);
	draw.handover.show("for_good", !lapses && !prize->reward.items.empty());
	draw.handover.show("into_purse", prize->reward.items.empty());
	startCountdown(draw.handover);
}

void ActivityShare()
{
	const LuckyPrize* prize = luckyPrize(draw.currentActivityGift);
	if (!prize)
		return;
	const NodePtr card = getLayoutNode("Gui27.69.2", middle_of_screen);
	showPrize(*card, *prize);
	shareToClaim({.file = "ActivityShare.png", .card = card}, showlimitItemGet);
}

// --- The wheel.

void setTurning(bool is_turning)
{
	draw.is_turning = is_turning;
	for (const char* button : {"turn", "close"})
		draw.drawGiftUINode.enable(button, !is_turning);
}

int prizeOfThisTurn()
{
	if (const std::int64_t waiting = settingNumber(waiting_prize); luckyPrize(waiting))
		return static_cast<int>(waiting);
	const CooldownRecord* last_claim =
		g_client.player->mCooldownMgr.GetCoolDownInfoByID(COOL_EVENT_ACTIVITY_GIFT_LASTDAY);
	const int row = drawLuckyPrize(last_claim ? last_claim->Flag1 : 0);
	keepWaitingPrize(row);
	return row;
}

void wheelHasStopped(int row)
{
	if (!draw.drawGiftUINode)
		return; // a prize that was shared was claimed meanwhile
	draw.currentActivityGift = row;
	draw.prize.open("Gui09.4.1", {.parent = draw.drawGiftUINode.get()});
	showPrize(*draw.prize, *luckyPrize(row));
	setTurning(false);
}

void drawGiftActivity()
{
	const Popup& wheel = draw.drawGiftUINode;
	if (!wheel || !isPrizeToBeHad())
		return;
	const int row = prizeOfThisTurn();
	setTurning(true);
	Node& disc = *wheel.member("disc");
	disc.rotation = std::fmod(disc.rotation, 360.0f); // a second turn begins forwards, too
	turnWheel(disc, *wheel.member("lights"), static_cast<float>(luckyPrize(row)->angle), wheel_turns,
		wheel_spins, [row] { wheelHasStopped(row); });
}
}

void showDrawGiftUI(Node* parent)
{
	if (draw.drawGiftUINode || !g_client.player)
		return;
	draw.drawGiftUINode.open("Gui27.69", {.parent = parent, .opening = "Timeline1", .onClose = closeWheel});
	setTurning(false);
}

void loadLuckyDraw()
{
	draw = {};
	declareVar("XCMenue0931", closeWheel);
	declareVar("XCMenue0932", drawGiftActivity);
	declareVar("XCMenue0940", ActivityShare);
	declareVar("XCMenue0941", [] { draw.prize.close(); });
	declareVar("showActivityGiftMenu", claimPrize);
	declareVar("closeLimitItemGet", [] { draw.handover.close(); });
}
