#include "social/leaderboard.h"

#include "core/clock.h"
#include "core/steps.h"
#include "engine/scene/list_view.h"
#include "player/client.h"
#include "player/link/connection.h"
#include "player/link/link.h"
#include "player/player.h"
#include "player/social/portrait.h"
#include "player/social/strangers.h"
#include "runtime/names.h"
#include "runtime/screens/social.h"
#include "runtime/text/formats.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/screen_fit.h"
#include "runtime/ui/tips.h"
#include "social/level_ranking.h"

#include <algorithm>

namespace
{
constexpr std::size_t friends_for_a_contest = 3; // with fewer it opens on the ranking of all
constexpr int blocker_tag = 1992;

constexpr Rect face_in_slot{5, 5, 80, 80};
constexpr Rect face_in_row{5, 5, 81, 78};

constexpr int text_ranking_needs_link = 1327;
constexpr int text_no_friend_has_a_score = 1328;
constexpr int text_be_the_first = 4203;

enum class Tab
{
	friends = 1,
	all
};

struct Leaderboard
{
	std::int64_t player = 0; // whose rankings these are
	bool isInBig = false;
	Tab tabIndex = Tab::friends;
	std::int64_t wayPoint = 0;
	std::map<std::int64_t, FriendScores> tempFriendsData = {}; // by level, once they have come
	std::map<std::int64_t, Ranking> tempServerData = {};
	Ranking friendRanking = {}; // of the level that was shown last, as it was shown
	Ranking serverRanking = {};

	const Ranking& currTable() const { return tabIndex == Tab::friends ? friendRanking : serverRanking; }
	bool hasArrived() const
	{
		return tabIndex == Tab::friends ? tempFriendsData.contains(wayPoint)
										: tempServerData.contains(wayPoint);
	}
};
Leaderboard win29Data;
Handle<Node> rankingScene;

// --- The rows.

MapRankEntry ownRow()
{
	const ReachedLevelRecord* record = g_client.player->mMapMgr.getUnit(win29Data.wayPoint);
	return {getMyCommonSocialData(), record && record->honorPve > 0 ? record->scorePve : 0, wallSeconds()};
}

void resetRanking()
{
	const MapRankEntry own = ownRow();
	const auto inView = [&own](Ranking& ranking)
	{
		if (!win29Data.isInBig)
			coordinateMyRank(ranking, own.player.FriendId);
	};
	win29Data.friendRanking.clear();
	win29Data.serverRanking.clear();
	if (const auto scores = win29Data.tempFriendsData.find(win29Data.wayPoint);
		scores != win29Data.tempFriendsData.end())
		win29Data.friendRanking = rankFriends(getAllSocials(), scores->second, own);
	if (const auto all = win29Data.tempServerData.find(win29Data.wayPoint);
		all != win29Data.tempServerData.end())
	{
		rankAmongAll(all->second, own);
		win29Data.serverRanking = all->second;
	}
	inView(win29Data.friendRanking);
	inView(win29Data.serverRanking);
}

const MapRankEntry* entryAt(int index)
{
	const Ranking& table = win29Data.currTable();
	return index >= 0 && index < std::ssize(table) ? &table[static_cast<std::size_t>(index)] : nullptr;
}

bool isOwn(const MapRankEntry& entry)
{
	return entry.player.FriendId == g_client.player->mPlayerBase.GetPlayerId();
}

// --- What is shown.

// A slot of the small view or a row of the big one.
void showEntry(Node& row, int index, const Rect& face)
{
	const MapRankEntry* entry = g_client.player ? entryAt(index) : nullptr;
	row.visible = entry != nullptr;
	if (!entry)
		return;
	showPortrait(row, entry->player, face);
	showRankMedal(row, entry->Order);
	show(row, "mine", isOwn(*entry));
	setText(row, "score", getCommaNumberString(entry->Score));
	memberOf(row, "card")->tag = index + 1;
}

void showTipArea(const Node& tip)
{
	const bool is_empty = win29Data.currTable().empty();
	const bool has_arrived = win29Data.hasArrived();
	const bool lacks_friends = is_empty && has_arrived && win29Data.tabIndex == Tab::friends;
	const bool is_cut_off = !has_arrived && !CheckNetConnected();
	show(tip, "waiting", !has_arrived && !is_cut_off);
	show(tip, "add_friends", lacks_friends);
	show(tip, "line", is_cut_off || (is_empty && has_arrived && !lacks_friends));
	setText(tip, "line", text(is_cut_off ? text_ranking_needs_link : text_be_the_first));
	setText(tip, "invitation", text(text_no_friend_has_a_score));
}

void showRanking()
{
	show(*rankingScene, "pnlSmall", !win29Data.isInBig);
	show(*rankingScene, "pnlBig", win29Data.isInBig);
	const Node& view = *memberOf(*rankingScene, win29Data.isInBig ? "pnlBig" : "pnlSmall");
	show(view, "friends_tab/chosen", win29Data.tabIndex == Tab::friends);
	show(view, "all_tab/chosen", win29Data.tabIndex == Tab::all);
	showTipArea(*memberOf(view, "tip"));
	if (win29Data.isInBig)
		view.member<ListView>("lvRanking")
			->showRows(static_cast<int>(win29Data.currTable().size()),
				[](int index, Node& row) { showEntry(row, index, face_in_row); });
	else
		for (int index = 0; index < rows_in_small_view; ++index)
			showEntry(*memberOf(view, "tblSmall")->child(index + 1), index, face_in_slot);
}

void refreshRanking()
{
	if (!rankingScene || !g_client.player)
		return;
	resetRanking();
	showRanking();
}

// --- The server.

void askForProfiles(const Ranking& ranking)
{
	std::vector<std::int64_t> ids;
	for (const MapRankEntry& entry : ranking)
		ids.push_back(entry.player.FriendId);
	g_client.player->mWeChatFriendMgr.updateOthers(ids);
}

void takeFriendScores(std::int64_t level, const Value& reply)
{
	win29Data.tempFriendsData[level] = readFriendScores(reply);
	refreshRanking();
}

void takeRankingOfAll(std::int64_t level, const Value& reply)
{
	win29Data.tempServerData[level] = readRanking(reply);
	askForProfiles(win29Data.tempServerData[level]);
	refreshRanking();
}

void chooseTab(Tab tab)
{
	win29Data.tabIndex = tab;
	if (win29Data.hasArrived())
		return;
	if (tab == Tab::friends)
		g_client.player->mSocialMgr.RequestGetFriendMapRank(win29Data.wayPoint);
	else
		g_client.player->mSocialMgr.RequestGetGlobleMapRank(win29Data.wayPoint);
}

void askForWhatIsMissing()
{
	if (win29Data.hasArrived())
		return;
	chooseTab(win29Data.tabIndex);
	refreshRanking();
}

// --- The buttons.

void pressTab(Tab tab)
{
	chooseTab(tab);
	refreshRanking();
	rankingScene->member<ListView>("lvRanking")->setOffset(0);
}

// One view sinks, then the other rises.
void switchView()
{
	const bool to_big = !win29Data.isInBig;
	showModulLayer(*rankingScene).tag = blocker_tag;
	rankingScene->play(to_big ? "Small2" : "Big2",
		[to_big]
		{
			rankingScene->play(to_big ? "Big1" : "Small1", [] { rankingScene->removeChildren(blocker_tag); });
			win29Data.isInBig = to_big;
			refreshRanking();
		});
}

void showFoundPlayer(std::int64_t code, const Value& reply)
{
	if (code == ERROR_QUERY_SUCC)
		showPlayerInfo(nullptr, readFoundPlayer(reply), CardMode::ask_friend);
	else
		showTip(text_no_card);
}

void openCard(int row, Button*)
{
	const MapRankEntry* entry = entryAt(row - 1);
	if (!entry)
		return;
	if (isOwn(*entry))
		return showPlayerInfo(nullptr, getMyCommonSocialData(), CardMode::own);
	searchPlayerCallback.set(*rankingScene, showFoundPlayer);
	g_client.player->mSocialMgr.QueryPlayer(entry->player.FriendId);
}

std::vector<std::int64_t> scoresOf(const Ranking& ranking, std::int64_t level)
{
	std::vector<std::int64_t> scores;
	if (level == win29Data.wayPoint)
		for (const MapRankEntry& entry : ranking)
			scores.push_back(entry.Score);
	return scores;
}
}

void win29_init(Node& panel, int level, Point place)
{
	if (!g_client.player)
		return;
	if (win29Data.player != g_client.GetPlayerId())
		win29Data = {.player = g_client.GetPlayerId()};
	win29Data.wayPoint = level;
	win29Data.isInBig = false;
	if (CheckNetConnected())
	{
		if (win29Data.tempServerData.contains(level))
			askForProfiles(win29Data.tempServerData[level]);
		chooseTab(getFriendsNum() < friends_for_a_contest ? Tab::all : Tab::friends);
	}

	if (rankingScene)
		rankingScene->stopTimeline(); // it leaves with its panel
	const NodePtr root = getLayoutNode("Gui29", Point{place.x, place.y - tallScreenMargin()});
	root->name = "rankingScene"; // a part of its panel, and no popup
	rankingScene = root;
	memberOf(*root, "pnlBig")->setTouch({.priority = popup_priority}); // only the small view lets touches by
	panel.addChild(root);
	refreshRanking();

	askOverEachNewLink(root->lifetime(), askForWhatIsMissing);
	downloadCompleteRefresh.set(*root, refreshRanking);
	// An answer that comes after the panel has closed is kept for the next time.
	getFriendMapRankCallback.set(appLifetime(), takeFriendScores);
	getGlobleMapRank.set(appLifetime(), takeRankingOfAll);
}

std::vector<std::int64_t> scoresAmongFriends(std::int64_t level)
{
	return scoresOf(win29Data.friendRanking, level);
}

std::vector<std::int64_t> scoresAmongAll(std::int64_t level)
{
	return scoresOf(win29Data.serverRanking, level);
}

void loadLeaderboard()
{
	win29Data = {};
	rankingScene = nullptr;
	declareVar("XCmenuhomepageSelector29_01", [] { pressTab(Tab::friends); });
	declareVar("XCmenuhomepageSelector29_02", [] { pressTab(Tab::all); });
	declareVar("XCmenuhomepageSelector29_03", switchView);
	declareVar("XCmenuhomepageSelector29_08", [] { win0503_init(rankingScene->parent()->parent()); });
	declareVar("XCmenu29_111", openCard);
}
