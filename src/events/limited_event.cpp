// A limited event is a contest on the monster road with dates of its own. While it runs a notice tells of it;
// afterwards its winners are shown, and each of them may leave a phone number to claim the prize.
#include "engine/scene/list_view.h"
#include "engine/text/text_field.h"
#include "events/event_parts.h"
#include "events/honours.h"
#include "player/client.h"
#include "player/news/server_config.h"
#include "player/news/time_windows.h"
#include "player/player.h"
#include "player/progress/event_replies.h"
#include "player/social/portrait.h"
#include "rules/events/weekly_events.h"
#include "runtime/names.h"
#include "runtime/screens/events.h"
#include "runtime/text/formats.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/tips.h"

#include <algorithm>

namespace
{
constexpr int prize_lines = 3;

constexpr int text_number_missing = 18;
constexpr int text_number_wrong = 19;

struct LimitedEventTable
{
	std::vector<LimitRankRow> Data = {}; // of the last reply alone
	Popup topNode = {};
	Popup readyNode = {};
};
LimitedEventTable LAResTable;
Popup& ranking = LAResTable.topNode;
Popup& notice = LAResTable.readyNode;

std::string prizeInWords(const Value& prize)
{
	const std::int64_t first = prize["rank"][0].whole();
	const std::int64_t last = prize["rank"][1].whole();
	const std::string ranks = std::to_string(first) + (last == first ? "" : "~" + std::to_string(last));
	return text(text_rank) + ranks + text(text_after_rank) + prize["context"].text();
}

void showPrizes()
{
	int line = 0;
	for (const Value& prize : LIMIT_ACTIVITY_MAP[std::to_string(limitActivityID)]["reward"].list())
	{
		if (++line > prize_lines)
			return;
		Node& place = *ranking.member("prize_" + std::to_string(line));
		place.visible = true;
		setText(place, "words", prizeInWords(prize));
	}
}

void showStanding(const Node& card, const LimitRankRow& row)
{
	showPortrait(card, {.FriendId = row.id, .FriendName = row.name, .FriendFace = row.face});
	setText(card, "score", text(text_score) + getCommaNumberString(row.score));
}

void showWinner()
{
	const bool has_winner = !LAResTable.Data.empty();
	ranking.show("champion", has_winner);
	ranking.show("nobody", !has_winner);
	if (!has_winner)
		return;
	const LimitRankRow& first = LAResTable.Data.front();
	showStanding(*ranking.member("champion"), first);
	ranking.setText("champion/id", text(text_id) + std::to_string(first.id));
}

void showOwnStanding()
{
	const auto& rows = LAResTable.Data;
	const CommonSocialData me = getMyCommonSocialData();
	const auto myData = std::ranges::find(rows, me.FriendId, &LimitRankRow::id);
	const bool is_ranked = myData != rows.end();
	const LimitRankRow unranked{.id = me.FriendId, .name = me.FriendName, .face = me.FriendFace};
	showStanding(*ranking.member("me"), is_ranked ? *myData : unranked);
	ranking.show("ranked", is_ranked);
	ranking.show("not_ranked", !is_ranked);
	if (is_ranked)
		return ranking.setNumber("rank", myData - rows.begin() + 1);
	ranking.show("me/score", false); // the server tells only the winners' scores
	ranking.member("me/name")->position.y = ranking.member("me/face")->position.y;
}

void fillRow(int index, Node& row)
{
	const LimitRankRow& ranked = LAResTable.Data.at(static_cast<std::size_t>(index));
	showRankMedal(row, index + 1);
	setText(row, "name", ranked.name);
	setText(row, "score", getCommaNumberString(ranked.score));
	show(row, "mine", ranked.id == g_client.GetPlayerId());
}

void sendPhoneNumber()
{
	const std::string& number = ranking.member<TextField>("phone")->text();
	if (!isPhoneNumber(number))
		return showTip(text(number.empty() ? text_number_missing : text_number_wrong), TipColor::grey);
	g_client.player->mActMgr.getRewardLimitActivity(limitActivityID, number);
}
}

void showLimitActivityRank(const Value& reply)
{
	ranking.open("Gui32.11");
	if (!ranking)
		return;
	LAResTable.Data = readLimitRanking(reply);
	showWinner();
	showPrizes();
	showOwnStanding();
	ranking.member<ListView>("ranking")->showRows(static_cast<int>(LAResTable.Data.size()), fillRow);
}

void showLimitActivityReady(Node* parent)
{
	notice.open("Gui32.10", {.parent = parent});
	if (!showVersionOpenTitle.empty())
		notice.setText("title", showVersionOpenTitle);
	if (!showVersionOpenDetail.empty())
		notice.setText("detail", showVersionOpenDetail);
}

void loadLimitedEvent()
{
	LAResTable = {};
	declareVar("XCmenu3210_01", [] { notice.close(); });
	declareVar("XCmenu3211_01", [] { ranking.close(); });
	declareVar("XCmenu3211_03", sendPhoneNumber);
}
