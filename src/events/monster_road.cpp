// The monster road's screen: the weekend's score and coins, a ladder of four boxes for each, and two
// rankings. From Monday to Friday it looks back on the last weekend.
#include "core/clock.h"
#include "engine/scene/list_view.h"
#include "events/event_parts.h"
#include "events/weekly.h"
#include "events/weekly_screen.h"
#include "player/client.h"
#include "player/link/connection.h"
#include "player/player.h"
#include "player/progress/event_replies.h"
#include "rules/events/weekly_events.h"
#include "runtime/names.h"
#include "runtime/screens/events.h"
#include "runtime/text/formats.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/following.h"
#include "runtime/ui/tips.h"

#include <algorithm>

namespace
{
constexpr std::int64_t box_count = 4;

constexpr int text_points = 159;
constexpr int text_all_taken = 161;
constexpr int text_this_week = 3880;
constexpr int text_last_week = 3881;

enum class Tab
{
	friends,
	country
};

struct Standing
{
	CommonSocialData player;
	WeekendTotals totals;
};

// The next opening shows this until the server has answered.
struct MonsterRoadTable
{
	std::int64_t account = 0;
	Tab tabIndex = Tab::country;
	bool of_this_week = false; // else the totals are last weekend's
	WeekendTotals mine = {};
	std::map<std::int64_t, WeekendTotals> tempFriendsData = {};
	std::vector<ActRankRow> tempServerData = {};
	std::vector<Standing> currTable = {};
	std::int64_t week_of_last_rank = 0; // its Monday, when that rank brought no prize: told once
};
MonsterRoadTable gui32_table;

WeeklyScreen road{.level = weekend_level, .layout = "Gui32", .family = "Gui32", .handlers = "XCmenu32"};
const Popup& screen = road.screen;

bool isWeekend()
{
	return isEventDay(weekend_level, wallSeconds());
}

// --- The boxes.

struct Ladder
{
	const char* member;
	std::vector<RewardTier> ActivityRewards::* tiers;
	std::int64_t WeekendTotals::* total;
	std::int64_t (actMgr::*next_box)();
	void (actMgr::*claim)(std::int64_t);
};
constexpr Ladder score_ladder{"score_box", &ActivityRewards::score, &WeekendTotals::score,
	&actMgr::IsCanGetWeekendScoreReward, &actMgr::GetWeekendScoreReward};
constexpr Ladder coin_ladder{"coin_box", &ActivityRewards::coins, &WeekendTotals::coins,
	&actMgr::IsCanGetWeekendCoinReward, &actMgr::GetWeekendCoinReward};

void refreshBox(const Ladder& ladder, const std::string& unit)
{
	const std::int64_t next = (activities().*ladder.next_box)();
	const std::int64_t shown = std::min(next, box_count);
	const RewardTier& tier =
		(Activity_Reward(weekend_level).*ladder.tiers).at(static_cast<std::size_t>(shown - 1));
	const std::int64_t total = gui32_table.mine.*ladder.total;
	const std::int64_t earned = isWeekend() ? total : 0; // last week's opens no box

	Node& box = *screen.member(ladder.member);
	playUnlessPlaying(box, "Timeline" + std::to_string(shown));
	setText(box, "total", getCommaNumberString(total));
	setText(box, "threshold", getCommaNumberString(tier.num) + unit);
	setText(box, "count", std::to_string(box_count - shown) + text(text_pieces));
	show(box, "all_taken", next > box_count);
	const bool is_due = next <= box_count && earned >= tier.num;
	show(box, "highlight", is_due);
	box.member<Button>("claim")->showGrey(!is_due); // the server has the last word
	const float share = static_cast<float>(earned) / static_cast<float>(tier.num);
	box.member<ProgressBar>("bar")->setPercent(100 * std::min(share, 1.0f));
	showRewardLine(*box.member("line"), tier.reward, "Gui32.5");
}

void refreshBoxes()
{
	refreshBox(score_ladder, text(text_points));
	refreshBox(coin_ladder, "");
}

void claimBox(const Ladder& ladder)
{
	const std::int64_t next = (activities().*ladder.next_box)();
	if (next > box_count)
		return showTip(text_all_taken);
	(activities().*ladder.claim)(next);
}

void boxWasGiven(std::int64_t, const Value& reply)
{
	road.celebrate(reply);
	refreshBoxes();
}

constexpr const char* prizes = "prizes"; // for a rank among friends; they lie over the ranking
constexpr const char* score_bubble = "score_box/bubble";
constexpr const char* coin_bubble = "coin_box/bubble";

// They lie over each other, so one is open at a time. Without a name all are closed.
void openOrClose(std::string_view chosen = {})
{
	for (const std::string_view name : {prizes, score_bubble, coin_bubble})
		if (Node* part = screen.member(name))
			part->visible = name == chosen && !part->visible;
}

// --- The rankings.

// Also those who have not played.
std::vector<Standing> friendRanking()
{
	const auto& totals = gui32_table.tempFriendsData;
	if (totals.empty())
		return {};
	std::vector<CommonSocialData> everybody = getAllSocials();
	everybody.push_back(getMyCommonSocialData());
	std::vector<Standing> ranking;
	for (const CommonSocialData& one : everybody)
	{
		const auto played = totals.find(one.FriendId);
		ranking.push_back({one, played == totals.end() ? WeekendTotals{} : played->second});
	}
	std::ranges::stable_sort(ranking, std::greater{}, [](const Standing& one) { return one.totals.score; });
	return ranking;
}

std::vector<Standing> serverRanking()
{
	std::vector<Standing> ranking;
	for (const ActRankRow& row : gui32_table.tempServerData)
		ranking.push_back({playerOf(row), {.score = row.Record, .coins = row.Score}});
	return ranking;
}

void fillStanding(int index, Node& row)
{
	const Standing& standing = gui32_table.currTable.at(static_cast<std::size_t>(index));
	fillRankRow(row, index + 1, standing.player);
	setText(row, "score", getCommaNumberString(standing.totals.score));
	setText(row, "coins", getCommaNumberString(standing.totals.coins));
}

void markTab(const std::string& tab, bool chosen)
{
	screen.show(tab + "/chosen", chosen);
	screen.enable(tab + "/button", !chosen);
}

void refreshRanking()
{
	const bool of_friends = gui32_table.tabIndex == Tab::friends;
	gui32_table.currTable = of_friends ? friendRanking() : serverRanking();
	const int count = static_cast<int>(gui32_table.currTable.size());
	markTab("friends_tab", of_friends);
	markTab("country_tab", !of_friends);
	screen.setText("week", text(isWeekend() ? text_this_week : text_last_week));
	screen.setText("rank", rankInWords(ownPlaceIn(gui32_table.currTable)));
	screen.show("nobody", count == 0);
	screen.show("alone", count == 1);
	screen.member<ListView>("ranking")->showRows(count, fillStanding);
}

void friendsHaveCome(const Value& reply)
{
	const auto totals = readFriendsWeekend(reply);
	if (!totals)
		return;
	gui32_table.tempFriendsData = *totals;
	if (const auto own = totals->find(g_client.GetPlayerId()); own != totals->end())
		gui32_table.mine = own->second;
	refreshBoxes();
	refreshRanking();
}

void countryHasCome(const Value& reply)
{
	gui32_table.tempServerData = readActRanking(reply);
	refreshRanking();
	fetchPicturesFor(screen, gui32_table.tempServerData, refreshRanking);
}

void askForRanking(Tab tab)
{
	socialMgr& social = g_client.player->mSocialMgr;
	if (tab == Tab::friends && isWeekend())
		social.RequestGetFriendActRank(weekend_level);
	else if (tab == Tab::friends)
		social.RequestGetFriendLastActRank(weekend_level);
	else if (isWeekend())
		social.RequestGetGlobleActRank(weekend_level);
	else
		social.RequestGetGlobleLastActRank(weekend_level);
}

void askForRankings()
{
	askForRanking(Tab::friends);
	askForRanking(Tab::country);
}

void chooseTab(Tab tab)
{
	openOrClose(); // or the prizes would hide the ranking
	gui32_table.tabIndex = tab;
	refreshRanking();
	screen.member<ListView>("ranking")->setOffset(0);
	if (gui32_table.currTable.empty())
		askForRanking(tab);
}

void openCard(int, Button* button)
{
	const std::size_t row = rowOf(*button);
	if (row >= gui32_table.currTable.size())
		return;
	const std::int64_t id = gui32_table.currTable[row].player.FriendId;
	gui32_table.tabIndex == Tab::friends ? openFriendsCard(id, screen) : openCardOf(id, screen);
}

// --- The prize for a rank among friends.

void showRankPrizes()
{
	int place = 0;
	for (const Reward& prize : Activity_Reward(weekend_level).ranks)
		showRewardLine(*screen.member("prize_" + std::to_string(++place)), prize, "Gui32.5");
}

void lastRankHasCome(std::int64_t level, std::int64_t rank, bool)
{
	if (level != weekend_level)
		return;
	const bool has_prize = rank >= 1 && rank <= std::ssize(Activity_Reward(weekend_level).ranks);
	if (!has_prize) // a prize is offered at each opening, until it is taken
		gui32_table.week_of_last_rank = mondayOf(wallSeconds());
	if (rank != 0)
		road.showLastWeeksPrize(rank);
}

// Also on the next weekend: many come back only when the road is open.
void askForLastRank()
{
	const std::int64_t now = wallSeconds();
	const bool is_known = gui32_table.week_of_last_rank == mondayOf(now);
	if (!isWeekBeingCounted(now) && !is_known && !activities().isRankPrizeTaken(weekend_level))
		activities().getFriendAndGlobalRank(weekend_level);
}

// Saturday begins from nothing: last weekend's totals open none of its boxes.
void beginNewDay()
{
	if (std::exchange(gui32_table.of_this_week, isWeekend()) || !isWeekend())
		return screen.setText("week", text(isWeekend() ? text_this_week : text_last_week));
	gui32_table = {.account = gui32_table.account, .tabIndex = gui32_table.tabIndex, .of_this_week = true};
	refreshBoxes();
	refreshRanking();
	askForRankings();
}

void listen()
{
	followDay(screen, beginNewDay);
	road.onceWeekIsCounted(askForLastRank);
	followData(screen, refreshBoxes);
	askOverEachNewLink(screen.lifetime(), askForRankings);
	getFriendActRankCallback.set(screen, friendsHaveCome);
	getFriendLastActRankCallback.set(screen, friendsHaveCome);
	getGlobleActRankCallback.set(screen, countryHasCome);
	getGlobleLastActRankCallback.set(screen, countryHasCome);
	GetFriendAndGlobalRankCallback.set(screen, lastRankHasCome);
	GetWeekendScoreRewardCallback.set(screen, boxWasGiven);
	GetWeekendCoinRewardCallback.set(screen, boxWasGiven);
}
}

void gui32_init(Node* parent, bool from_hub)
{
	if (!road.open(parent, from_hub))
		return;
	if (gui32_table.account != g_client.getAccountId())
		gui32_table = {.account = g_client.getAccountId()};
	gui32_table.tabIndex = Tab::country;
	gui32_table.of_this_week = isWeekend();
	listen();
	askForRankings();
	askForLastRank();
	showRankPrizes();
	refreshBoxes();
	refreshRanking();
	if (hasSeenLastWeeksResultToday())
		refreshLWAR();
	road.advertise();
}

const Popup& monsterRoadScreen()
{
	return screen;
}

void loadMonsterRoad()
{
	gui32_table = {};
	road.declareHandlers();
	declareVar("XCmenu32_01", [] { claimBox(score_ladder); });
	declareVar("XCmenu32_02", [] { claimBox(coin_ladder); });
	declareVar("XCmenu32_08", [] { chooseTab(Tab::friends); });
	declareVar("XCmenu32_09", [] { chooseTab(Tab::country); });
	declareVar("XCmenu32_10", [] { openOrClose(prizes); });
	declareVar("XCmenu32_101", [] { openOrClose(score_bubble); });
	declareVar("XCmenu32_102", [] { openOrClose(coin_bubble); });
	declareVar("XCMemuGui3221", openCard);
}
