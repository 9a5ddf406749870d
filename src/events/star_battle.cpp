// The star battle's screen: the stars of this week, the seven rewards that they reach,
// and how the friends do.
#include "core/clock.h"
#include "engine/scene/list_view.h"
#include "engine/settings.h"
#include "events/event_parts.h"
#include "events/weekly.h"
#include "events/weekly_screen.h"
#include "player/client.h"
#include "player/link/connection.h"
#include "player/link/requests.h"
#include "player/news/time_windows.h"
#include "player/player.h"
#include "player/progress/event_replies.h"
#include "rules/calendar.h"
#include "rules/events/weekly_events.h"
#include "runtime/names.h"
#include "runtime/screens/events.h"
#include "runtime/state/setting_keys.h"
#include "runtime/text/formats.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/following.h"

#include <algorithm>

namespace
{
constexpr int tier_count = 7;
constexpr int most_tiers_scrolled_away = 3;
constexpr int starts_for_free_plays = 2; // of levels on the map

constexpr int text_too_few_friends = 6;
constexpr int text_being_counted = 7;
constexpr int text_you_stand_at = 144;
constexpr int text_if_you_keep_it = 145;
constexpr int text_you_lead = 146;
constexpr int text_reach = 154;
constexpr int text_then_come = 155;
constexpr int text_needs_ten = 1396;
constexpr int text_not_among_three = 3861;

struct Standing
{
	CommonSocialData player;
	std::int64_t Record = 0;
};

// The next opening shows this until the server has answered.
struct StarBattleTable
{
	std::int64_t account = 0;
	bool InDuration = false; // of the moon festival, which has its own looks
	std::int64_t week = 0;   // its Monday
	std::int64_t myRecord = 0;
	std::int64_t myFriendRank = 0;
	std::int64_t myLastFriendRank = 0;
	int why_no_prize = text_data_is_fetched; // the words for last week, unless that rank has one
	std::map<std::int64_t, std::int64_t> tempFriendsData = {};
	std::vector<Standing> friendRanking = {};
	std::vector<bool> shown_tiers = {}; // which of them could still be had
};
StarBattleTable gui31_table;

WeeklyScreen battle{.level = weekday_level, .layout = "Gui31.1", .family = "Gui31", .handlers = "XCmenu31"};
const Popup& screen = battle.screen;
Handle<Node> bubble; // over a tier that is not reached

const char* starIcon()
{
	return gui31_table.InDuration ? "Demand_56" : "Demand_45";
}

// --- The seven rewards.

const RewardTier& tierOf(int number)
{
	return Activity_Reward(weekday_level).stars.at(static_cast<std::size_t>(number - 1));
}

std::string handlerOfTier(int number)
{
	return "XCmenu31_10" + std::to_string(number);
}

void fillTier(int index, Node& cell)
{
	const int number = index + 1;
	const RewardTier& tier = tierOf(number);
	const bool is_taken = !activities().IsCanGetStarWarLevelReward(number);
	cell.play("Timeline" + std::to_string(number));
	setNumber(cell, "num", tier.num);
	setPicture(cell, "star", starIcon());
	setText(cell, "words", text(text_reach) + std::to_string(tier.num) + text(text_then_come));
	showRewardLine(*cell.member("reward"), tier.reward, "Gui31.5");
	show(cell, "taken", is_taken);
	show(cell, "highlight", !is_taken && gui31_table.myRecord >= tier.num);

	Button& claim = *cell.member<Button>("claim");
	claim.handler_name = handlerOfTier(number);
	claim.on_tap = buttonHandler(claim.handler_name);
	claim.setEnabled(!is_taken);
}

std::vector<bool> tiersToBeHad()
{
	std::vector<bool> tiers;
	for (int number = 1; number <= tier_count; ++number)
		tiers.push_back(activities().IsCanGetStarWarLevelReward(number));
	return tiers;
}

// Only when they have changed: a bubble over one of them would go with its cell.
void showTiersTaken()
{
	if (std::exchange(gui31_table.shown_tiers, tiersToBeHad()) != tiersToBeHad())
		screen.member<ListView>("tiers")->reload();
}

// The first that is still to be had comes second in the window.
void refreshTiers()
{
	int next = 1;
	while (next <= tier_count && !activities().IsCanGetStarWarLevelReward(next))
		++next;
	const int scrolled_away = next > tier_count ? 0 : std::clamp(next - 2, 0, most_tiers_scrolled_away);
	ListView& tiers = *screen.member<ListView>("tiers");
	gui31_table.shown_tiers = tiersToBeHad();
	tiers.showRows(tier_count, fillTier);
	tiers.setOffset(tiers.cellStart(scrolled_away));
}

void hideBubble()
{
	if (bubble)
		bubble->visible = false;
}

void hideBubbleAtAnyTouch()
{
	TouchHandler handler;
	handler.priority = popup_priority;
	handler.swallow = false;
	handler.began = [](const Touch&)
	{
		hideBubble();
		return false;
	};
	screen.member("touches")->setTouch(std::move(handler));
}

void claimTier(int number, const Button& button)
{
	if (gui31_table.myRecord >= tierOf(number).num)
		return activities().getLevelReward(weekday_level, number);
	hideBubble();
	bubble = button.parent()->member("bubble");
	bubble->visible = true;
}

void tierWasGiven(std::int64_t, const Value& reply)
{
	battle.celebrate(reply);
	refreshTiers();
}

// --- The friends.

void rankFriends()
{
	std::vector<CommonSocialData> everybody = getAllSocials();
	everybody.push_back(getMyCommonSocialData());
	std::vector<Standing>& ranking = gui31_table.friendRanking;
	ranking.clear();
	for (const CommonSocialData& one : everybody)
	{
		const auto stars = gui31_table.tempFriendsData.find(one.FriendId);
		if (stars != gui31_table.tempFriendsData.end() && stars->second >= fewest_ranked_stars)
			ranking.push_back({one, stars->second});
	}
	std::ranges::stable_sort(ranking, std::greater{}, &Standing::Record);
	gui31_table.myFriendRank = ownPlaceIn(ranking);
}

void fillStanding(int index, Node& row)
{
	const Standing& standing = gui31_table.friendRanking.at(static_cast<std::size_t>(index));
	fillRankRow(row, index + 1, standing.player);
	setText(row, "score", getCommaNumberString(standing.Record));
	setPicture(row, "star", starIcon());
}

void refreshRanking()
{
	rankFriends();
	const int count = static_cast<int>(gui31_table.friendRanking.size());
	screen.setText("record", getCommaNumberString(gui31_table.myRecord));
	screen.setText("rank", rankInWords(gui31_table.myFriendRank));
	screen.show("unranked_tip", gui31_table.myFriendRank == 0);
	screen.show("ranked_tip", gui31_table.myFriendRank != 0);
	screen.show("nobody", count == 0);
	screen.show("alone", count == 1);
	screen.member<ListView>("ranking")->showRows(count, fillStanding);
}

void friendsHaveCome(const Value& reply)
{
	const auto stars = readFriendsStars(reply);
	if (!stars)
		return;
	gui31_table.tempFriendsData = *stars;
	if (const auto own = stars->find(g_client.GetPlayerId()); own != stars->end())
		gui31_table.myRecord = own->second;
	refreshRanking();
	screen.member<ListView>("tiers")->reload(); // more of them may be reached now
}

void showFriendsTab()
{
	if (gui31_table.tempFriendsData.empty())
		g_client.player->mSocialMgr.RequestGetFriendActRank(weekday_level);
	refreshRanking();
}

void openCard(int, Button* button)
{
	if (const std::size_t row = rowOf(*button); row < gui31_table.friendRanking.size())
		openFriendsCard(gui31_table.friendRanking[row].player.FriendId, screen);
}

// --- The prize for a rank among them.

// Monday's first hour counts the week; until then there is nothing to ask for.
void askForLastRank()
{
	if (activities().isRankPrizeTaken(weekday_level))
		return;
	const bool is_counted = !isWeekBeingCounted(wallSeconds());
	gui31_table.myLastFriendRank = 0; // the week may have turned since it was told
	gui31_table.why_no_prize = is_counted ? text_data_is_fetched : text_being_counted;
	if (is_counted)
		activities().getFriendAndGlobalRank(weekday_level);
}

void showLastWeeksPrize()
{
	battle.showLastWeeksPrize(gui31_table.myLastFriendRank, gui31_table.why_no_prize);
}

void lastRankHasCome(std::int64_t level, std::int64_t rank, bool were_enough_friends)
{
	if (level != weekday_level)
		return;
	gui31_table.myLastFriendRank = rank;
	gui31_table.why_no_prize = were_enough_friends ? text_no_prize : text_too_few_friends;
	const bool has_prize = rank >= 1 && rank <= std::ssize(Activity_Reward(weekday_level).ranks);
	const bool is_awaited = battle.friendAwardNode && weekdayOf(wallSeconds()) == MONDAY;
	if (has_prize || is_awaited)
		showLastWeeksPrize();
}

void weekIsCounted()
{
	const bool says_later = gui31_table.why_no_prize == text_being_counted;
	askForLastRank();
	if (says_later) // it may stand there for as long as the answer takes
		battle.friendAwardNode.setText("no_prize/words", text(gui31_table.why_no_prize));
}

void showThisWeeksPrize()
{
	const std::int64_t rank = gui31_table.myFriendRank;
	std::string title = rank == 1
		? text(text_you_lead)
		: text(text_you_stand_at) + std::to_string(rank) + text(text_if_you_keep_it);
	if (gui31_table.friendRanking.size() < fewest_ranked_friends)
		title += "\n(" + text(text_needs_ten) + ")";
	battle.showRankPrize(rank, title, text_not_among_three);
}

void showMyReward()
{
	coolDownMgr& records = g_client.player->mCooldownMgr;
	const bool is_settled = records.GetCoolDownInfoByID(COOL_STARWAR_FRIEND_REWARD) &&
		records.GetCoolDownInfoByID(COOL_STARWAR_GLOBAL_REWARD);
	const bool looks_back = gui31_table.myLastFriendRank != 0 || weekdayOf(wallSeconds()) == MONDAY;
	if (!looks_back || is_settled)
		return showThisWeeksPrize();
	if (gui31_table.why_no_prize == text_being_counted)
		askForLastRank(); // the hour may be over
	showLastWeeksPrize();
}

// --- Opening.

// The map counts the levels that are started; the last of them must be today's.
void collectFreePlays()
{
	if (settingNumber(setting_key::levels_started) < starts_for_free_plays ||
		g_client.player->mCooldownMgr.GetCoolDownInfoByID(COOL_STARWAR_FREETIME))
		return;
	const std::int64_t now = wallSeconds();
	const bool are_due =
		weekdayOf(now) != MONDAY && settingNumber(setting_key::day_of_last_start) == dayOfYear(now);
	if (are_due && !askServer("addPlayTime", [] { activities().addPlayTime(free_weekday_plays, true); }))
		return; // they can be asked for at the next opening
	setSetting(setting_key::levels_started, 0);
	saveSettings();
}

// The stars of last week reach none of this week's rewards.
void beginNewDay()
{
	const std::int64_t week = mondayOf(wallSeconds());
	if (std::exchange(gui31_table.week, week) == week)
		return;
	gui31_table.myRecord = 0;
	gui31_table.tempFriendsData.clear();
	refreshTiers();
	showFriendsTab();
	askForLastRank();
}

void askTheServer()
{
	getFriendActRankCallback.set(screen, friendsHaveCome);
	GetFriendAndGlobalRankCallback.set(screen, lastRankHasCome);
	GetLevelRewardCallback.set(screen, tierWasGiven);
	const auto askForRanking = [] { g_client.player->mSocialMgr.RequestGetFriendActRank(weekday_level); };
	askForRanking();
	askOverEachNewLink(screen.lifetime(), askForRanking);
	askForLastRank();
	battle.onceWeekIsCounted(weekIsCounted);
}
}

void gui31_init(Node* parent, bool from_hub)
{
	if (!battle.open(parent, from_hub))
		return;
	if (gui31_table.account != g_client.getAccountId())
		gui31_table = {.account = g_client.getAccountId()};
	askTheServer();
	collectFreePlays();
	gui31_table.InDuration = isMoonFestival();
	if (gui31_table.InDuration)
		screen.setPicture("ground", "Hd05");
	screen.setPicture("record_icon", starIcon());
	hideBubbleAtAnyTouch();
	refreshTiers();
	refreshRanking();
	gui31_table.week = mondayOf(wallSeconds());
	followDay(screen, beginNewDay);
	followData(screen, showTiersTaken);
	battle.advertise();
	activities().addUseItemTimes();
}

void loadStarBattle()
{
	gui31_table = {};
	loadEventEntrance();
	battle.declareHandlers();
	declareVar("XCmenu31_08", showFriendsTab);
	declareVar("XCmenu31_10", showMyReward);
	declareVar("XCMemuGui3121", openCard);
	for (int number = 1; number <= tier_count; ++number)
		declareVar(handlerOfTier(number), [number](int, Button* button) { claimTier(number, *button); });
}
