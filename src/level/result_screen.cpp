#include "level/result_screen.h"

#include "board/attempt.h"
#include "board/level.h"
#include "core/chance.h"
#include "core/clock.h"
#include "core/steps.h"
#include "engine/scene/widgets.h"
#include "engine/settings.h"
#include "level/achievements.h"
#include "level/belongings.h"
#include "level/event_result.h"
#include "level/goal_panel.h"
#include "level/level_title.h"
#include "level/result_sharing.h"
#include "level/score_meter.h"
#include "level/skipping.h"
#include "player/client.h"
#include "player/goods/basic_slots.h"
#include "player/player.h"
#include "player/progress/failure_report.h"
#include "rules/calendar.h"
#include "rules/define.h"
#include "rules/levels/level_results.h"
#include "runtime/names.h"
#include "runtime/player.h"
#include "runtime/screens/events.h"
#include "runtime/screens/level.h"
#include "runtime/screens/rewards.h"
#include "runtime/screens/shop.h"
#include "runtime/screens/social.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/battle_table.h"
#include "runtime/state/setting_keys.h"
#include "runtime/state/tables.h"
#include "runtime/text/formats.h"
#include "runtime/text/texts.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/sounds.h"

#include <algorithm>
#include <array>
#include <string>

namespace
{
constexpr Point rank_strip{0, -262}; // the level's leaderboard

// --- The score counts up.
constexpr double count_up_after = 0.6;
constexpr double count_up_pause = 0.01;
constexpr int count_up_steps = 50;

// --- Stars pop up one after the other, each a little higher.
constexpr double first_star_after = 0.45;
constexpr double next_star_after = 0.35;
constexpr std::array star_pitches{1.0f, 1.122f, 1.26f}; // a whole tone and a third above the first

// --- Advertisements after a win.
constexpr int first_level_with_ads_after_win = 1030;

constexpr int failures_before_hint = 3;
constexpr double hint_after = 0.5;

struct StarReward
{
	std::int64_t coins = 0;
	std::int64_t more = 0;
	std::string more_icon;
};

bool isMainLevel()
{
	return PGameData.wayPoint < MIN_ACTID;
}

std::string numbered(const char* name, int number)
{
	return name + std::to_string(number);
}

// --- The won level.

void countUp(Node& panel, int step)
{
	after(count_up_pause, panel.lifetime(),
		[&panel, step]
		{
			const long long shown = static_cast<long long>(PGameData.PVEScore) * step / count_up_steps;
			setText(panel, "score", getNumberBySymbol(shown));
			if (step < count_up_steps)
				countUp(panel, step + 1);
		});
}

StarReward rewardOf(int star)
{
	StarReward reward;
	for (const LevelReward& entry :
		MapCondition(PGameData.wayPoint)->awards[static_cast<std::size_t>(star - 1)])
	{
		if (entry.type == "Power" && areLevelsFree())
			continue;
		const std::int64_t amount = prizeAmount(entry, star > PGameData.preHonor, isVip2());
		if (entry.type == "Money")
			reward.coins = amount;
		else
			reward = {reward.coins, amount, entry.icon};
	}
	return reward;
}

void fillRewards(Node& panel)
{
	constexpr float half_a_card = 39;
	constexpr float above_the_other = 10; // of a star's two rewards
	if (Node* rewards = panel.member("rewards"))
		rewards->position.x = half_a_card * static_cast<float>(3 - std::clamp(PGameData.honor, 1, 3));
	for (int star = 1; star <= 3; ++star)
	{
		show(panel, numbered("reward_", star), star <= PGameData.honor);
		const StarReward reward = rewardOf(star);
		setText(panel, numbered("coins_", star), "+" + getCommaNumberString(reward.coins));
		if (star == 1)
			continue; // the first star brings coins alone
		memberOf(panel, numbered("pay_", star))->position.y = reward.more > 0 ? above_the_other : 0;
		show(panel, numbered("more_", star), reward.more > 0);
		setText(panel, numbered("more_count_", star), "+" + std::to_string(reward.more));
		if (reward.more > 0)
			setPicture(panel, numbered("more_icon_", star), reward.more_icon);
	}
}

void popStars(Node& panel)
{
	for (int star = 1; star <= 3; ++star)
	{
		show(panel, numbered("star_", star), star <= PGameData.honor);
		show(panel, numbered("flash_", star), star <= PGameData.honor);
		if (star <= PGameData.honor)
			after(first_star_after + (star - 1) * next_star_after, panel.lifetime(),
				[pitch = star_pitches[static_cast<std::size_t>(star - 1)]]
				{ battlePlaySound(Sound::effect, "QV_BTstrengthen1.mp3", pitch); });
	}
}

// Members see that their bonus is counted in. A player with the lesser membership is offered the greater one.
void fillVipGroup(Node& panel)
{
	constexpr int text_free_days = 3090;
	if (!g_client.player || !isMainLevel())
		return;
	basicInfo& basic = GetBasicInfo();
	const bool paid = basic.getIsVIP2();
	show(panel, "vip", isVip2() || basic.getIsVIP1());
	show(panel, "vip/mark", isVip2());
	show(panel, "vip/offer", !isVip2());
	show(panel, "vip/paid", paid);
	if (isVip2() && !paid)
		setText(panel, "vip/free", textWith(text_free_days, {basic.getFreeVip2LeftTime(wallSeconds())}));
}

void offerMembership()
{
	buyVIP2Callback2.set(pveCheckViewTable.gameLayer,
		[]
		{
			hideVip2Buttons();
			pveCheckViewTable.gameLayer.show("vip", false);
		});
	joinVip2();
}

void askForRating(Node& panel)
{
	Node& group = *memberOf(panel, "rate");
	pveCheckViewTable.scoreUsNode = &group;
	group.visible = !hasRated();
	group.play("Timeline1");
}

void processWinView(Node& panel)
{
	setText(panel, "title", levelTitle(PGameData.wayPoint));
	fillVipGroup(panel);
	askForRating(panel);
	fillRewards(panel);
	popStars(panel);
	show(panel, "share", PGameData.wayPoint < first_festival_level);
	followWinView();
	panel.play("Timeline1");
	if (isMainLevel())
	{
		setText(panel, "score", "0");
		after(count_up_after, panel.lifetime(), [&panel] { countUp(panel, 1); });
	}
	else
	{
		setText(panel, "score", std::to_string(PGameData.PVEScore));
		showEventResult(panel);
	}
}

// The more ads a day has seen, the rarer they get.
void rollAd()
{
	if (PGameData.wayPoint < first_level_with_ads_after_win)
		return;
	const std::int64_t today = wallSeconds() / ONE_DAY_SEC;
	if (settingNumber("isAdsToday") != today)
	{
		setSetting("AdsTimes", 0);
		setSetting("isAdsToday", today);
		saveSettings();
	}
	const auto seen = static_cast<int>(settingNumber("AdsTimes"));
	if (randomUpTo(std::min(seen + 3, 6)) != 1)
		return;
	setSetting("AdsTimes", seen + 1);
	saveSettings();
	showAdBetweenScreens();
}

// --- The lost level.

void tellScoreReached(Node& panel)
{
	constexpr int text_you_made = 2181;
	constexpr int text_still_missing = 2182;
	const int missing = PGameData.pCRecords.front().value - pointsReached();
	setText(panel, "reached",
		text(text_you_made) + getCommaNumberString(pointsReached()) +
			(missing > 0 ? text(text_still_missing) + getCommaNumberString(missing) : ""));
}

void fillGoals(Node& panel)
{
	const Node& goals = *panel.member("goals");
	setPVeInitViewInfo(goals, PGameData.wayPoint);
	markMissedGoals(goals);
	if (PGameData.gameSubType == PVEPlayModelScore)
		tellScoreReached(panel);
}

// A creature that has got away ended the level, whatever moves were left: that is told in place of a tip.
const std::string& whatToKnow()
{
	constexpr int text_rabbit_got_away = 4381;
	constexpr int text_lantern_got_away = 4382;
	switch (PGameData.runaway)
	{
	case Runaway::rabbit:
		return text(text_rabbit_got_away);
	case Runaway::sky_lantern:
		return text(text_lantern_got_away);
	case Runaway::none:
		break;
	}
	return getRandomFailTip();
}

void processLoseView(Node& panel)
{
	if (PGameData.wayPoint != weekday_level)
		reportFailure("fail");
	setText(panel, "title", levelTitle(PGameData.wayPoint));
	fillGoals(panel);
	const bool score_short = PGameData.PassCondition;
	show(panel, "score_short", score_short);
	show(panel, "encouragement", !score_short);
	setText(panel, "encouragement", whatToKnow());
	show(panel, "skip", checkJumpMapButton(PGameData.wayPoint, *panel.member<Button>("skip_button")));
	panel.play("TimelinePVE2");
}

// The button that skips the level stands out over everything, and a hand points to it.
void showSkipHint(Node& panel)
{
	constexpr Point hand_beside_button{90, -6}; // its name is below
	constexpr float towards_button = -130;
	constexpr int text_skip_it = 2134;
	Popup& hint = pveCheckViewTable.failTimesTipView;
	hint.open("Gui24.5", {.parent = &panel, .opening = "Timeline2"});
	hint.setText("hint", text(text_skip_it));
	const Point place = panel.member("skip")->positionIn(*hint);
	hint->addChild(getLayoutNode("Skip_level", place));
	const NodePtr hand = getLayoutNode("Help06", place + hand_beside_button);
	hand->rotation = towards_button;
	hint->addChild(hand);
	hand->play("Timeline2");
}

// A player who fails a level again and again is shown that it can be skipped. The river's last one can't.
void recordFailTimes(Node& panel, bool won)
{
	const std::string key = setting_key::failuresAt(PGameData.wayPoint);
	const auto failures = static_cast<int>(settingNumber(key));
	const bool hint = failures >= failures_before_hint && !won;
	const bool starts_anew = hint || won || starsOfLevel(PGameData.wayPoint).value_or(0) > 0;
	setSetting(key, starts_anew ? 0 : failures + 1);
	saveSettings();
	if (hint && panel.member("skip")->visible && PGameData.wayPoint < MAX_MAPID)
		after(hint_after, panel.lifetime(), [&panel] { showSkipHint(panel); });
}

// --- Its buttons.

void restButtons()
{
	pveCheckViewTable.gameLayer.enable("buttons", false);
}

void goHome()
{
	restButtons();
	goToMap(PGameData.wayPoint, pveCheckViewTable.newGate);
}

void goToNext()
{
	if (canBePlayedAgain(PGameData.wayPoint))
		return askForRun(weekday_level, pveCheckViewTable.gameLayer);
	restButtons();
	goToNextLevel(PGameData.wayPoint, pveCheckViewTable.newGate);
}

void shareResult(int, Button* button)
{
	checkViewShareAction(*button);
}

void tryAgain()
{
	if (PGameData.wayPoint >= first_festival_level)
		return goHome(); // the festival's screen knows where the chain goes on
	closeResultScreen();
	popUpGateWayView(PGameData.wayPoint, *gui17_Table.gameLayer);
}
}

void pveCheckView(bool won)
{
	Popup& panel = pveCheckViewTable.gameLayer;
	panel.open(
		won ? "Gui28" : "Gui28.1", {.parent = gui17_Table.gameLayer.get(), .opening = "", .backKey = false});
	battlePlaySound(Sound::effect, won ? "QV_end.mp3" : "QV_end2.mp3");
	if (won)
		processWinView(*panel);
	else
		processLoseView(*panel);
	if (isMainLevel())
		recordFailTimes(*panel, won);
	keepMapReady(panel.lifetime());
	if (won)
		rollAd();
	if (isMainLevel())
		win29_init(*panel, PGameData.wayPoint, rank_strip);
}

void closeResultScreen()
{
	removeAchievementPopups();
	pveCheckViewTable.gameLayer.close();
}

bool isResultShown()
{
	return static_cast<bool>(pveCheckViewTable.gameLayer);
}

void loadResultScreen()
{
	pveCheckViewTable = {};
	declareVar("XCmenuhomepageSelector28_01", goToNext);
	declareVar("XCmenuhomepageSelector28_03", goHome);
	declareVar("XCmenuhomepageSelector28_10", tryAgain);
	declareVar("XCMenu28_10", offerMembership);
	declareVar("XCmenuhomepageSelector28_02", shareResult);
	loadAchievements();
	loadSkipping();
}
