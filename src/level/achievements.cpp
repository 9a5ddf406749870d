#include "level/achievements.h"

#include "board/attempt.h"
#include "core/clock.h"
#include "core/steps.h"
#include "engine/scene/widgets.h"
#include "engine/settings.h"
#include "level/level_title.h"
#include "level/result_sharing.h"
#include "player/client.h"
#include "player/player.h"
#include "rules/levels/achievements.h"
#include "rules/shop/items.h"
#include "rules/shop/mall.h"
#include "runtime/names.h"
#include "runtime/screens/social.h"
#include "runtime/state/battle_table.h"
#include "runtime/state/setting_keys.h"
#include "runtime/state/tables.h"
#include "runtime/text/formats.h"
#include "runtime/text/level_names.h"
#include "runtime/text/texts.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/sounds.h"

#include <algorithm>
#include <array>
#include <map>

namespace
{
constexpr double achievements_after = 3;
constexpr double booster_gift_after = 3.2;

// --- The first levels are too easy to boast of.
constexpr int last_level_without_few_moves = 1015;
constexpr int last_level_without_last_move = 1010;
constexpr int level_without_move_deeds = 1054;
constexpr int few_moves = 5;
constexpr std::size_t friends_worth_beating = 10; // the player among them
constexpr std::size_t the_best = 50;

// --- Medals. All milestones share one, which shows the level.
constexpr std::array medal_figures = {1, 1, 50, 5, 1, 10, 20}; // by id, from 1
constexpr int first_text_of_names = 3611;
constexpr int first_text_of_deeds = 3621;
constexpr int text_share_only = 3631;
constexpr int text_price = 405;

std::map<int, Popup> achieve; // by id
Popup awardLayer;

// --- What was achieved?

bool wonInFewMoves()
{
	return PGameData.useStep <= few_moves && PGameData.wayPoint > last_level_without_few_moves &&
		PGameData.wayPoint != level_without_move_deeds;
}

bool wonWithLastMove()
{
	return PGameData.gateStep == PGameData.useStep && PGameData.wayPoint > last_level_without_last_move &&
		PGameData.wayPoint != level_without_move_deeds;
}

bool isFirstOfAll()
{
	const std::vector<std::int64_t> scores = scoresAmongAll(PGameData.wayPoint);
	return !scores.empty() && PGameData.PVEScore >= scores.front();
}

bool isFirstAmongFriends()
{
	const std::vector<std::int64_t> scores = scoresAmongFriends(PGameData.wayPoint);
	return scores.size() >= friends_worth_beating && PGameData.PVEScore >= scores.front();
}

bool isAmongTheBest()
{
	const std::vector<std::int64_t> scores = scoresAmongAll(PGameData.wayPoint);
	return !scores.empty() && !gui17_Table.moduleLayer &&
		PGameData.PVEScore >= scores[std::min(scores.size(), the_best) - 1];
}

// A row of wins that has earned its medal begins anew.
bool takeWinsInARow(const char* streak, int wins)
{
	if (settingNumber(streak) < wins)
		return false;
	setSetting(streak, 0);
	saveSettings();
	return true;
}

struct Deed
{
	int achievement;
	bool (*was_done)();
};

// In the order in which their popups open, each on top of the one before.
constexpr Deed deeds[] = {
	{ACHIEVE_STEP_FIVE, wonInFewMoves},
	{ACHIEVE_STEP_LAST, wonWithLastMove},
	{ACHIEVE_ALL_FIRST, isFirstOfAll},
	{ACHIEVE_FRIENG_FIRST, isFirstAmongFriends},
	{ACHIEVE_ALL_FIFTIETH, isAmongTheBest},
	{ACHIEVE_LEVEL_TEN, [] { return takeWinsInARow(setting_key::wins_towards_ten, 10); }},
	{ACHIEVE_LEVEL_TWENTY, [] { return takeWinsInARow(setting_key::wins_towards_twenty, 20); }},
};

// --- Its popup.

void showAchieve(int achievement)
{
	Popup& popup = achieve[achievement];
	popup.open("Gui28.2", {.parent = gui17_Table.gameLayer.get(), .opening = "Timeline1"});
	if (!popup)
		return;
	popup.setText("level", levelTitle(PGameData.wayPoint));
	showMedal(*popup, achievement);
	for (const char* button : {"close", "share"})
		popup.member(button)->tag = achievement;

	const Award& award = *AchievementAward(achievement);
	popup.setPicture("currency", award.Awardtype == AWARD_TYPE_GOLD ? "X8" : "X37");
	popup.setText("amount", "+" + std::to_string(award.Awardnum));
	const bool claimed =
		isAchievementClaimed(g_client.player->mCooldownMgr.units, achievement, wallSeconds());
	popup.show("reward", !claimed);
	popup.show("claimed", claimed);
	if (claimed)
		popup.setText("share_words", text(text_share_only));
}

void adventurePassCondition()
{
	if (!g_client.player)
		return;
	for (const Deed& deed : deeds)
		if (deed.was_done())
			showAchieve(deed.achievement);
	if (const int milestone = milestoneAt(PGameData.wayPoint))
		showAchieve(milestone);
	if (std::ranges::any_of(achieve, [](const auto& entry) { return entry.second.isOpen(); }))
		battlePlaySound(Sound::effect, "QV_BTstrengthen1.mp3");
}

// --- The booster of a level that teaches one. It is the player's already: this only shows it.

void closeBoosterGuide()
{
	battlePlaySound(Sound::effect, "QOVA_Menu1.mp3");
	awardLayer.close();
}

void guiderLevelAward(std::int64_t item)
{
	const ItemInfo* booster = itemInfo(item);
	const MallRow* row = mallRow(getIDWithDataId(item));
	if (!booster || !row)
		return;
	awardLayer.open("EffectB_10.11",
		{.parent = pveCheckViewTable.gameLayer.get(), .opening = "Timeline1", .onClose = closeBoosterGuide});
	awardLayer.setPicture("booster", booster->Icon);
	awardLayer.setText("name", booster->Name);
	awardLayer.setText("note", booster->Note);
	awardLayer.setText(
		"price", text(text_price) + getCommaNumberString((row->Price + row->Count - 1) / row->Count));
	awardLayer.setPicture("currency", row->MoneyType == MALL_TYPE_GOLD ? "Gold" : "Coin");
	battlePlaySound(Sound::effect, "QV_BTstrengthen1.mp3");
}
}

void followWinView()
{
	const std::int64_t gift = firstClearBooster(PGameData.wayPoint);
	if (gift != 0 && PGameData.preHonor <= 0)
		after(booster_gift_after, pveCheckViewTable.gameLayer.lifetime(), [gift] { guiderLevelAward(gift); });
	else if (PGameData.wayPoint < MIN_ACTID && PGameData.gameType == pGAMETYPE_STEP)
		after(achievements_after, attemptLifetime(), adventurePassCondition); // a replay has deeds of its own
}

void removeAchievementPopups()
{
	for (auto& [achievement, popup] : achieve)
		popup.remove();
}

void showMedal(const Node& holder, int achievement)
{
	const int look = std::min(achievement, ACHIEVE_LEVEL_FIFTY_50);
	const int figure = look == ACHIEVE_LEVEL_FIFTY_50 ? levelNumber(PGameData.wayPoint)
													  : medal_figures.at(static_cast<std::size_t>(look) - 1);
	setPicture(holder, "medal/emblem", "Medal_" + std::to_string(look));
	setNumber(holder, "medal/figure", figure);
	setText(holder, "title", text(first_text_of_names + look - 1));
	setText(holder, "deed", textWith(first_text_of_deeds + look - 1, {figure}));
}

void claimShared(int achievement)
{
	achieve[achievement].close();
	if (!g_client.player || !GetBasicInfo().GetachieveAward(achievement) || !rootLayer())
		return;
	const NodePtr shower = getLayoutNode("Achievement_gold", middle_of_screen);
	rootLayer()->addChild(shower, above_popups);
	removeNodeWhenActionEnd(*shower);
}

void loadAchievements()
{
	achieve.clear();
	awardLayer = {};
	declareVar("XCmenuhomepageSelector28_20", [](int achievement, Button*) { achieve[achievement].close(); });
	declareVar("XCmenuhomepageSelector28_21",
		[](int achievement, Button* button) { checkViewShareAction(*button, achievement); });
	declareVar("MenuEffectB_10_11", closeBoosterGuide);
}
