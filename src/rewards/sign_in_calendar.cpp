#include "rewards/sign_in_calendar.h"

#include "core/clock.h"
#include "core/steps.h"
#include "engine/scene/widgets.h"
#include "engine/settings.h"
#include "phone/analytics.h"
#include "player/client.h"
#include "player/goods/basic_slots.h"
#include "player/link/connection.h"
#include "player/link/link.h"
#include "player/player.h"
#include "rewards/calendar_cells.h"
#include "rules/levels/lessons.h"
#include "rules/shop/items.h"
#include "rules/shop/mall.h"
#include "runtime/names.h"
#include "runtime/screens/account.h"
#include "runtime/screens/rewards.h"
#include "runtime/screens/shop.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/map_table.h"
#include "runtime/state/setting_keys.h"
#include "runtime/state/tables.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/coming_screens.h"
#include "runtime/ui/following.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/resting.h"
#include "runtime/ui/tips.h"

#include <utility>

namespace
{
constexpr double buttons_rest = 3; // s after one was pressed
constexpr double pulse_every = 1;
constexpr int few_days = 3;
constexpr int missed_worth_telling = 3;

constexpr std::int64_t between_ads = 21600; // s
constexpr double ad_after = 1;

constexpr Point greatest_cell{155, 155};
const std::vector<int> greatest_items = {
	STAMINA_ITEM_FULL, reshuffle_item, ENERGY_ITEM, hammer_item, more_moves_item, free_swap_item};
constexpr std::size_t pieces_of_a_package = 3; // that are seen to fly

constexpr int text_missed = 1308;
constexpr int text_days_left = 1309;
constexpr int text_a_few_days = 1311;
constexpr int text_failed = 1313;
constexpr int text_milestone = 3384;
constexpr int text_next_day = 3383;

enum class Request
{
	sign_in,
	make_up
};

struct CalendarData
{
	Request request = Request::sign_in;
	bool withheld = false;        // its day is signed without a reward
	std::int64_t isOpenlimit = 0; // the package to offer when the reward has flown
	bool firstcanclose = true;    // false while the greatest reward is shown off
	bool isShowBefore = false;    // in this run
};
CalendarData win23Data;

Popup calendar, milestone;
StepId button_lock = 0;

SignInRound roundNow()
{
	return roundAt(GetBasicInfo().unit, wallSeconds());
}

// --- What it shows.

void showDaysLeft(const SignInRound& round)
{
	const std::int64_t left = days_of_a_round - (round.isOver() ? 0 : round.offset);
	const bool few = left <= few_days && round.signed_today;
	const std::string words = few ? text(text_a_few_days) : std::to_string(left) + text(text_days_left);
	calendar.setText("days/left", words);
	calendar.setText("make_up/left", words);
}

void showWhatCanBeDone(const SignInRound& round)
{
	calendar.show("sign", !round.signed_today);
	const bool can_make_up = round.signed_today && round.missed() != 0;
	calendar.show("make_up", can_make_up); // changes places with the days left: no price lies under "sign in"
	calendar.show("days", !can_make_up);
	calendar.show("all_signed", round.signed_today && round.missed() == 0);
	const std::int64_t next_day =
		(signInDayOf(wallSeconds()) + 1) * ONE_DAY_SEC; // in Thailand it begins at seven
	calendar.setText("all_signed/next_day", dateInWords(next_day, text(text_next_day).c_str()));
	calendar.setNumber("make_up/price/amount", makeUpPrice(GetBasicInfo().unit));
	calendar.setText("missed", text(text_missed) + std::to_string(round.missed()) + text(text_times));
	calendar.show("missed", round.missed() >= missed_worth_telling);
}

void refresh()
{
	if (!calendar)
		return;
	const SignInRound round = roundNow();
	markCells(calendar, round);
	showDaysLeft(round);
	showWhatCanBeDone(round);
}

// Plays on a cell's prize, and goes.
void playOnCell(int ordinal, const char* layout, const char* timeline, std::function<void()> then)
{
	const NodePtr stamp = getLayoutNode(layout, placeOfPrize(calendar, ordinal, *calendar));
	calendar->addChild(stamp);
	holdScreensWhile(*stamp);
	stamp->play(timeline);
	after(stamp->timelineLength(timeline), calendar.lifetime(),
		[stamp, then = std::move(then)]
		{
			stamp->remove();
			if (calendar)
				then();
		});
}

// --- Asking.

void closeCalendar();

void sendRequest()
{
	win23Data.withheld = false;
	if (win23Data.request == Request::sign_in)
		GetBasicInfo().sendDailyRequest();
	else
		GetBasicInfo().sendDailyFixRequest(closeCalendar);
}

void offerAd()
{
	if (wallSeconds() - settingNumber("lastSignAdsTime") < between_ads)
		return;
	setSetting("lastSignAdsTime", wallSeconds());
	saveSettings();
	after(ad_after, appLifetime(), showAdBetweenScreens);
}

bool isStillToBeSigned(int ordinal)
{
	const SignInRound round = roundNow();
	return ordinal == round.count + 1 && round.signed_today == (win23Data.request == Request::make_up);
}

// A player who would get nothing for it without a link is told so, and may come back later.
void previewMilestone(int ordinal)
{
	const std::string timeline = "Timeline" + std::to_string(ordinal);
	milestone.open("Gui23.3", {.parent = calendar.get(), .opening = timeline});
	milestone.setText("frame/title", textWith(text_milestone, {ordinal}));
	showGoods(*milestone.member("goods"), rewardOfDay(ordinal));
	const bool is_free = win23Data.request == Request::sign_in;
	milestone.show("sign", is_free);
	milestone.show("make_up", !is_free);
	milestone.setNumber("make_up/price", makeUpPrice(GetBasicInfo().unit));
	const bool by_phone = is_free && !CheckNetConnected();
	milestone.show("needs_link", by_phone && phoneWouldWithhold(GetBasicInfo().unit, wallSeconds()));
	followData(milestone,
		[ordinal]
		{
			if (!isStillToBeSigned(ordinal))
				milestone.close();
		});
	offerAd();
}

void enableButtons(bool enabled)
{
	for (const char* button : {"sign", "make_up/price/button", "all_signed", "cells"})
		calendar.enable(button, enabled);
}

void lockButtons()
{
	hideCellTip(calendar);
	enableButtons(false);
	cancelStep(button_lock);
	button_lock = after(buttons_rest, calendar.lifetime(), [] { enableButtons(true); });
}

// The buttons have woken behind the preview, and must not be pressed again while the reward flies.
void confirmMilestone()
{
	milestone.close();
	lockButtons();
	sendRequest();
}

void ask(Request request)
{
	lockButtons();
	if (request == Request::make_up && !GetBasicInfo().hasGold(makeUpPrice(GetBasicInfo().unit)))
		return offerGold();
	win23Data.request = request;
	const int next = roundNow().count + 1;
	if (!isMilestone(next))
		return sendRequest();
	playOnCell(next, "Gui23.2", next == greatest_milestone ? "Timeline2" : "Timeline1",
		[next] { previewMilestone(next); });
}

void tapCell(int ordinal, Button*)
{
	const SignInRound round = roundNow();
	if (ordinal == round.count + 1 && !round.signed_today)
		ask(Request::sign_in);
	else if (ordinal > round.count)
		toggleCellTip(calendar, ordinal, round);
}

// --- What has come of it.

void showStamped()
{
	refresh();
	showCellTip(calendar, roundNow().count + 1, roundNow());
}

void rewardHasLanded(int ordinal)
{
	gRefreshTopBarHandler();
	if (const std::int64_t package = std::exchange(win23Data.isOpenlimit, 0); package != 0)
		win18_05_init(package);
	if (!calendar)
		return;
	fadeUnderStamp(calendar, ordinal);
	playOnCell(ordinal, "Gui23.1", "Timeline1", showStamped);
}

void showSignedDays(const Value& days)
{
	if (!calendar)
		return; // it is closing
	Reward sum;
	int last = 0;
	for (const Value& day : days.list())
	{
		if (day.whole() < 1 || day.whole() > days_of_a_round)
			continue;
		last = static_cast<int>(day.whole());
		const Reward reward = rewardOfDay(last);
		sum.money += reward.money;
		sum.gold += reward.gold;
		sum.items.insert(sum.items.end(), reward.items.begin(), reward.items.end());
	}
	if (last == 0)
		return showTip(text_failed);
	if (win23Data.withheld)
		return rewardHasLanded(last);
	if (sum.gold > 0)
		AnalyticsOnEvent("onReward", {{"gold", sum.gold}, {"reason", "Daily"}});
	jumpanimation(placeOfPrize(calendar, last, *calendar.layer()), sum.money, sum.gold, idsOf(sum.items),
		[last] { rewardHasLanded(last); });
}

void flyPackageIn(std::int64_t package)
{
	std::vector<int> items = idsOf(PackageConfig(package));
	items.resize(pieces_of_a_package);
	jumpanimation(middle_of_screen, 0, 0, items, XCmenuhomepageSelector18_21);
}

// --- Coming and going.

void closeCalendar()
{
	if (win23Data.firstcanclose)
		calendar.close();
}

void calendarHasGone()
{
	win23Data.firstcanclose = true;
	refrshAllTips();
	mainSceneLimitRefreshCallback();
}

void listen()
{
	dailyCallback.set(calendar, showSignedDays);
	dailyWithheldCallback.set(calendar, [] { win23Data.withheld = true; });
	OpenLimitlayer.set(calendar, [](const Value& package) { win23Data.isOpenlimit = package.whole(); });
	buyPropCallback3.set(calendar, flyPackageIn);
}

// Like a lesson, it introduces itself once.
bool isCalendarKnown()
{
	return !ENABLE_ROOKIE2 || settingNumber("DailyTipToday") != 0;
}
}

void win23_init()
{
	calendar.open("Gui23", {.parent = gui27_Table.gameLayer.get(), .onClose = closeCalendar});
	if (!calendar)
		return;
	win23Data.firstcanclose = true;
	win23Data.isOpenlimit = 0;
	calendar->on_exit = calendarHasGone;
	bubbleWasFollowed(setting_key::sign_in_bubble_day);
	showPurse(calendar);
	fillCells(calendar);
	refresh();
	followData(calendar, refresh);
	listen();
	every(pulse_every, calendar.lifetime(),
		[]
		{
			if (calendar && g_client.player)
				pulseNextMilestone(calendar, roundNow());
		});
	if (!std::exchange(win23Data.isShowBefore, true) && !SceneTable.VIPgiftScene)
		bigrewardani();
}

void keepCalendarReady(const Lifetime& until)
{
	if (g_client.IsInGame() && !isCalendarKnown())
		keepLayoutReady(until, "Gui23");
}

bool showDailySignOnEntry()
{
	const bool link_is_coming = loginAwaitsAnswer(); // what waits in the queue lets the map open before it
	if (isCalendarKnown() || !(CheckNetConnected() || link_is_coming) || roundNow().signed_today)
		return false;
	setSetting("DailyTipToday", 1);
	saveSettings();
	win23_init();
	return true;
}

DailySignState CheckIsGetDaily()
{
	const SignInRound round = roundNow();
	return {round.signed_today, round.signed_today && round.missed() == 0};
}

void bigrewardani()
{
	if (!calendar || roundNow().count > 0 || roundNow().completed)
		return;
	win23Data.firstcanclose = false;
	showOffReward(*calendar.layer(), greatest_cell, greatest_items,
		[]
		{
			win23Data.firstcanclose = true;
			showCellTip(calendar, greatest_milestone, roundNow());
		});
}

void loadSignInCalendar()
{
	win23Data = {};
	button_lock = 0;
	declareVar("XCmenuhomepageSelector23_01", [] { ask(Request::sign_in); });
	declarePurchase("XCmenuhomepageSelector23_11", [] { ask(Request::make_up); });
	declareVar("XCmenuhomepageSelector23_10", tapCell);
	declareVar("XCmenuhomepageSelector23_02", closeCalendar);
	declareVar("XCmenuhomepageSelector23_04", closeCalendar);
	declarePurchase("Menu23_01", confirmMilestone, [](int) { return win23Data.request == Request::make_up; });
	declareVar("Menu23_02", [] { milestone.close(); });
	declareVar("Menu_QRCODE", [] { showWxPublic(); });
}
