#include "level/event_result.h"

#include "board/attempt.h"
#include "core/clock.h"
#include "player/client.h"
#include "player/player.h"
#include "rules/events/weekly_events.h"
#include "runtime/text/formats.h"
#include "runtime/text/texts.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/popup.h"

#include <algorithm>

namespace
{
constexpr Point card_place{0, -56};
constexpr int text_play_again = 3720;
constexpr int text_go_on = 3721;
constexpr int text_next_reward = 3724;
constexpr int text_all_reached = 3725;
constexpr int text_stages_left = 3726;
constexpr int text_prize_waits = 3727;
constexpr int text_of_last_week = 3728;

// Stars in the star battle, coins on the monster road.
std::int64_t collectedThisWeek(int level)
{
	const ActivityRecord* week = g_client.player ? g_client.player->mActMgr.getUnit(level) : nullptr;
	if (!week)
		return collectedInRun();
	return level == weekday_level ? week->record : week->scorePve;
}

void fillWeek(Node& card, int level)
{
	show(card, "week");
	setPicture(card, "icon", level == weekday_level ? "Demand_45" : "Demand_55");
	setText(card, "collected", "+" + getCommaNumberString(collectedInRun()));
	if (g_client.player && g_client.player->mActMgr.isRunOfLastWeek())
	{
		show(card, "sum", false);
		memberOf(card, "run")->position.x = 0;
		return setText(card, "outlook", text(text_of_last_week));
	}

	const std::int64_t total = collectedThisWeek(level);
	setText(card, "total", getCommaNumberString(total));
	const ActivityRewards& rewards = Activity_Reward(level);
	const std::vector<RewardTier>& ladder = level == weekday_level ? rewards.stars : rewards.coins;
	const auto next =
		std::ranges::find_if(ladder, [total](const RewardTier& tier) { return tier.num > total; });
	setText(card, "outlook",
		next == ladder.end() ? text(text_all_reached) : textWith(text_next_reward, {next->num - total}));
}

void fillFestival(Node& card, int stage)
{
	show(card, "festival");
	for (int each = first_festival_level; each <= stage; ++each)
		show(card, "passed_" + std::to_string(each - first_festival_level + 1));
	const int left = last_festival_level - stage;
	setText(card, "outlook", left > 0 ? textWith(text_stages_left, {left}) : text(text_prize_waits));
}
}

bool canBePlayedAgain(int level)
{
	return level == weekday_level && isEventDay(level, wallSeconds());
}

void showEventResult(Node& panel)
{
	const int level = PGameData.wayPoint;
	show(panel, "rewards", false);
	show(panel, "replay", false); // a run is not started from the map's level panel
	setText(panel, "next_words", text(canBePlayedAgain(level) ? text_play_again : text_go_on));
	const NodePtr card = getLayoutNode("Result_event", card_place);
	memberOf(panel, "panel")->addChild(card);
	if (isWeeklyLevel(level))
		fillWeek(*card, level);
	else
		fillFestival(*card, level);
	card->play("open");
}
