#include "events/festival.h"

#include "core/steps.h"
#include "engine/settings.h"
#include "events/drawn_prizes.h"
#include "player/client.h"
#include "player/news/time_windows.h"
#include "player/player.h"
#include "rules/cooldown_ids.h"
#include "rules/events/activities.h"
#include "rules/events/event_draws.h"
#include "runtime/names.h"
#include "runtime/screens/events.h"
#include "runtime/screens/level.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/map_table.h"
#include "runtime/text/fixed_words.h"
#include "runtime/text/texts.h"
#include "runtime/ui/following.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/screen_fit.h"
#include "runtime/ui/tips.h"

namespace
{
constexpr int second_festival_level = first_festival_level + 1;
constexpr const char* finger_was_shown = "sfFinger"; // a setting
constexpr Point finger_beside_stage{5, -40};
constexpr FixedWords dates{"活动时间：6日－18日", 4021};
constexpr const char* share_title = "我的标题"; // these two go to the phone; the game never draws them
constexpr const char* share_words = "我的内容";

constexpr int text_stage_is_locked = 1376;
constexpr int text_new_day = 4001;
constexpr int text_how_to_win = 4022;
constexpr int text_all_claimed = 4023;

struct Festival
{
	Popup screen;
	Popup rules;
	Popup prizes;
} festival;

bool isPassed(int stage)
{
	return isStagePassed(g_client.player->mActMgr.units, stage);
}

bool isUnlocked(int stage)
{
	return stage == first_festival_level || isPassed(stage - 1);
}

bool holdsToday(int record)
{
	return g_client.player->mCooldownMgr.GetCoolDownInfoByID(record) != nullptr;
}

bool arePrizesWaiting()
{
	return isPassed(last_festival_level) && !holdsToday(COOL_EVENT_SPRING_REWARD);
}

// --- The prizes.

std::string settingOfPrize(std::size_t place)
{
	return "SFReward" + std::to_string(place + 1);
}

FestivalDraw drawAndKeep()
{
	const FestivalDraw rows = drawSpringFestivalRewards();
	for (std::size_t place = 0; place < rows.size(); ++place)
		setSetting(settingOfPrize(place), rows[place]);
	saveSettings();
	return rows;
}

// A device that keeps none, or what no draw can give, draws now.
FestivalDraw keptDraw()
{
	FestivalDraw rows;
	for (std::size_t place = 0; place < festival_prizes; ++place)
		rows.push_back(settingNumber(settingOfPrize(place)));
	return isFairDraw(rows) ? rows : drawAndKeep();
}

void showPrizes(const Node& shelf, const FestivalDraw& rows)
{
	int place = 0;
	for (const std::int64_t row : rows)
	{
		const FestivalPrize& prize = *festivalPrize(row);
		const std::vector<ItemCount>& items = prize.reward.items;
		const Node& card = *memberOf(shelf, "prize_" + std::to_string(++place));
		setPicture(card, "icon", prize.name);
		setText(
			card, "amount", "x" + std::to_string(items.empty() ? prize.reward.gold : items.front().count));
		setText(card, "caption", prizeName(prize.reward));
		show(card, "one_day", lastsOneDay(prize.reward));
	}
}

void openPrizes(const FestivalDraw& rows)
{
	festival.prizes.open(
		"Festival_prizes", {.parent = festival.screen.get(), .opening = "Timeline1", .backKey = false});
	showPrizes(*festival.prizes, rows);
}

// --- The stages.

Node& stageNode(int stage)
{
	return *festival.screen.member("stage_" + std::to_string(stage - first_festival_level + 1));
}

void showProgress()
{
	for (int stage = first_festival_level; stage <= last_festival_level; ++stage)
	{
		const Node& node = stageNode(stage);
		show(node, "lock", !isUnlocked(stage));
		show(node, "open", stage == first_festival_level ? !isPassed(stage) : isUnlocked(stage));
		show(node, "passed", isPassed(stage));
	}
	const bool is_claimed = holdsToday(COOL_EVENT_SPRING_REWARD);
	festival.screen.show("claimed", is_claimed);
	festival.screen.setText("sentence", text(is_claimed ? text_all_claimed : text_how_to_win));
}

void refreshSpringFestivalUI()
{
	showProgress();
	festival.prizes.remove();
	if (arePrizesWaiting())
		openPrizes(keptDraw());
	Node& path = *festival.screen.member("path");
	if (isPassed(last_festival_level))
		path.play("Timeline1");
	else if (isPassed(second_festival_level))
		path.play("Timeline5");
	else
		path.play(isPassed(first_festival_level) ? "Timeline2" : "Timeline1");
}

// The boat sails on to the stage that has opened.
void refreshAfterStage()
{
	showProgress();
	if (isPassed(last_festival_level))
		openPrizes(drawAndKeep());
	Node& path = *festival.screen.member("path");
	if (isPassed(second_festival_level))
		path.play("Timeline4", [&path] { path.play("Timeline5"); });
	else if (isPassed(first_festival_level))
		path.play("Timeline3", [&path] { path.play("Timeline2"); });
	else
		path.play("Timeline1");
}

// At midnight yesterday's stages and prizes end, also while the screen is open. True while it is the day that
// the screen shows.
bool keepUpWithTheDay()
{
	if (!isEventStillOpen(SPRING_FESTIVAL_ACTIVITY))
	{
		festival.screen.remove();
		refreshSpringFestivalEntry();
		return false;
	}
	if (holdsToday(COOL_EVENT_SPRING_FESTIVAL))
		return true;
	g_client.player->mActMgr.resetSFData();
	showTip(text_new_day);
	refreshSpringFestivalEntry();
	if (festival.screen)
		refreshSpringFestivalUI();
	return false;
}

void springFestivalFightCallback()
{
	festival.screen.remove();
	gui27_Table.moduleLayer.remove();
	forgetChosenBoosters();
	startLevel(gui27_Table.wayPoint);
}

void startStage(int stage)
{
	gui27_Table.wayPoint = stage;
	if (!keepUpWithTheDay())
		return;
	if (!isUnlocked(stage))
		return showTip(text_stage_is_locked);
	aibattleCallback.set(festival.screen, springFestivalFightCallback);
	if (g_client.player->mActMgr.PVEReadyGo(stage) == StartRefusal::stamina)
		offerEnergy();
}

// --- The claim.

void claimPrizes()
{
	if (!keepUpWithTheDay() || !isPassed(last_festival_level))
		return;
	festival.prizes.close();
	const Reward reward = festivalReward(keptDraw());
	if (g_client.player->mActMgr.getSFReward(reward))
		flyPrizeIn(reward);
	if (festival.screen)
		showProgress();
}

void SpringFestivalShare()
{
	const NodePtr card = getLayoutNode("Gui27.68.4", middle_of_screen);
	showPrizes(*card, keptDraw());
	shareToClaim({"SFShare.png", card, share_title, share_words}, claimPrizes);
}

// --- The opening.

void showSpringFestivalRules()
{
	refreshSpringFestivalUI();
	festival.rules.open(
		"Gui27.68.1", {.parent = festival.screen.get(), .opening = "Timeline1", .backKey = false});
}

void pointAtFirstStageOnce()
{
	if (settingBool(finger_was_shown))
		return;
	Node& stage = stageNode(first_festival_level);
	const NodePtr finger = getLayoutNode("Help06", stage.member("button")->position + finger_beside_stage);
	stage.addChild(finger);
	finger->play("Timeline2");
	setSetting(finger_was_shown, true);
	saveSettings();
}
}

void showSpringFestivalUI(Node* parent, bool from_map_button)
{
	if (!g_client.player || festival.screen)
		return;
	if (!isEventStillOpen(SPRING_FESTIVAL_ACTIVITY))
		return refreshSpringFestivalEntry();
	if (!from_map_button && !holdsToday(COOL_EVENT_SPRING_FESTIVAL))
		showTip(text_new_day); // midnight came during the stage
	g_client.player->mActMgr.resetSFData();
	festival.screen.open("Gui27.70", {.parent = parent, .opening = "Timeline1", .backKey = false});
	if (!festival.screen)
		return;
	festival.screen.member("top")->position.y += tallScreenMargin();
	festival.screen.member("bottom")->position.y -= tallScreenMargin();
	festival.screen.setText("dates", dates.readable());
	pointAtFirstStageOnce();
	every(1, festival.screen.lifetime(), [] { keepUpWithTheDay(); });
	followData(festival.screen, showProgress);
	if (!from_map_button)
		refreshAfterStage();
	else if (arePrizesWaiting())
		refreshSpringFestivalUI();
	else
		showSpringFestivalRules();
}

void loadFestival()
{
	festival = {};
	declareVar("XCmenu27_701", [] { startStage(first_festival_level); });
	declareVar("XCmenu27_702", [] { startStage(second_festival_level); });
	declareVar("XCmenu27_703", [] { startStage(last_festival_level); });
	declareVar("XCmenu27_704", showSpringFestivalRules);
	declareVar("XCmenu27_705", [] { festival.screen.close(); });
	declareVar("XCMenue276831", SpringFestivalShare);
	declareVar("XCMenue276832", [] { festival.prizes.close(); });
	declareVar("menu27_6811", [] { festival.rules.close(); });
}
