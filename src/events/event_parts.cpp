#include "events/event_parts.h"

#include "core/clock.h"
#include "core/steps.h"
#include "engine/scene/widgets.h"
#include "player/client.h"
#include "player/player.h"
#include "player/progress/event_replies.h"
#include "player/social/portrait.h"
#include "player/social/strangers.h"
#include "rules/calendar.h"
#include "rules/events/weekly_events.h"
#include "rules/shop/items.h"
#include "runtime/screens/social.h"
#include "runtime/screens/world_map.h"
#include "runtime/text/formats.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/following.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/tips.h"

#include <algorithm>
#include <utility>

namespace
{
constexpr float picture_margin = 7;

constexpr const char* coins_icon = "Item16";
constexpr const char* gold_icon = "Item15";
constexpr float icon_step = 100;
constexpr int icons_in_a_row = 4;

constexpr int seconds_a_minute = 60;
constexpr int seconds_an_hour = 3600;
constexpr int days_a_week = 7;

constexpr int text_not_ranked = 152;
constexpr int text_no_event_card = 1387;
constexpr int text_time_left = 1393;
constexpr int text_hours = 1394;
constexpr int text_minutes = 1395;

struct RewardIcon
{
	std::string frame;
	std::string amount;
};

std::vector<RewardIcon> iconsOf(const Reward& reward)
{
	std::vector<RewardIcon> icons;
	if (reward.money > 0)
		icons.push_back({coins_icon, getCommaNumberString(reward.money)});
	if (reward.gold > 0)
		icons.push_back({gold_icon, getCommaNumberString(reward.gold)});
	for (const ItemCount& item : reward.items)
		if (const ItemInfo* info = itemInfo(item.id))
			icons.push_back({info->Icon, "x" + std::to_string(item.count)});
	return icons;
}

std::string restOfTheWeek(std::int64_t now)
{
	const int days = (SUNDAY + days_a_week - weekdayOf(now)) % days_a_week;
	const std::int64_t seconds = midnightOf(now, 1) - now;
	return text(text_time_left) + std::to_string(days) + text(text_days) +
		std::to_string(seconds / seconds_an_hour) + text(text_hours) +
		std::to_string(seconds % seconds_an_hour / seconds_a_minute) + text(text_minutes);
}
}

CommonSocialData playerOf(const ActRankRow& row)
{
	return {.FriendId = row.FriendId,
		.FriendName = row.FriendName,
		.FriendFace = row.FriendFace,
		.VipLevel = row.VipLevel};
}

bool isOneself(const CommonSocialData& player)
{
	return player.FriendId == g_client.GetPlayerId();
}

void fillRankRow(const Node& row, int place, const CommonSocialData& player)
{
	showRankMedal(row, place);
	showPortrait(row, player, picture_margin);
	show(row, "mine", isOneself(player));
}

std::size_t rowOf(const Button& button)
{
	return static_cast<std::size_t>(button.parent()->tag);
}

std::string rankInWords(std::int64_t rank)
{
	return rank == 0 ? text(text_not_ranked) : text(text_rank) + std::to_string(rank) + text(text_after_rank);
}

void fetchPicturesFor(
	const Popup& screen, const std::vector<ActRankRow>& ranking, std::function<void()> redraw)
{
	downloadCompleteRefresh.set(screen, std::move(redraw));
	std::vector<std::int64_t> ids;
	for (const ActRankRow& row : ranking)
		ids.push_back(row.FriendId);
	g_client.player->mWeChatFriendMgr.updateOthers(ids);
}

void openCardOf(std::int64_t id, const Popup& screen)
{
	if (id == g_client.GetPlayerId())
		return showPlayerInfo(screen.get(), getMyCommonSocialData(), CardMode::own);
	searchPlayerCallback.set(screen,
		[screen](std::int64_t code, const Value& reply)
		{
			searchPlayerCallback.clear();
			if (code != ERROR_QUERY_SUCC)
				showTip(text_no_event_card);
			else if (screen)
				showPlayerInfo(screen.get(), readFoundPlayer(reply), CardMode::ask_friend);
		});
	g_client.player->mSocialMgr.QueryPlayer(id);
}

void openFriendsCard(std::int64_t id, const Popup& screen)
{
	if (id == g_client.GetPlayerId())
		openCardOf(id, screen);
	else if (const auto known = getCommonSocialDataWithPlayerID(id))
		showPlayerInfo(screen.get(), *known, CardMode::view);
}

void showRewardLine(Node& holder, const Reward& reward, std::string_view icon_layout)
{
	for (const NodePtr& old : std::vector(holder.children()))
		old->remove();
	const std::vector<RewardIcon> icons = iconsOf(reward);
	const int count = static_cast<int>(icons.size());
	const float first = -static_cast<float>(std::min(count, icons_in_a_row) - 1) / 2;
	int place = 0;
	for (const RewardIcon& icon : icons)
	{
		const int column = place % icons_in_a_row;
		const int row = place++ / icons_in_a_row;
		const Point at{first + static_cast<float>(column), -static_cast<float>(row)};
		const NodePtr node = getLayoutNode(icon_layout, at * icon_step);
		setPicture(*node, "icon", icon.frame);
		setText(*node, "count", icon.amount);
		holder.addChild(node);
	}
}

void flyGranted(const Value& reply)
{
	const GrantedReward granted = readGranted(reply);
	jumpanimation(middle_of_screen, granted.money, granted.gold, granted.items);
}

void keepCountdown(const Popup& screen, int level)
{
	const auto refresh = [screen, level]
	{
		const bool is_open = isEventDay(level, wallSeconds());
		screen.show("countdown", is_open);
		screen.show("resting", !is_open);
		screen.member<Button>("start")->showGrey(!is_open); // a press tells that the event rests today
		screen.setText("countdown/time", restOfTheWeek(wallSeconds()));
	};
	refresh();
	every(seconds_a_minute, screen.lifetime(), refresh);
	followDay(screen, refresh);
}
