#include "level/goal_bar.h"

#include "board/attempt.h"
#include "board/game.h"
#include "board/level.h"
#include "board_view/obstacles/boss.h"
#include "engine/scene/actions.h"
#include "engine/scene/widgets.h"
#include "level/battle_screen.h"
#include "level/goal_panel.h"
#include "rules/define.h"
#include "runtime/screens/level.h"
#include "runtime/state/battle_table.h"
#include "runtime/text/formats.h"

#include <algorithm>
#include <array>
#include <string>

namespace
{
constexpr float height = 461;
constexpr float above = 100;  // where goals wait before they drop in
constexpr int over_meter = 1; // as the tick that falls on a reached goal is large at first
constexpr float drop_seconds = 0.6f;
constexpr float next_goal_after = 0.2f;
constexpr float icon_square = 27;
constexpr float small_for_four = 0.76f;
constexpr float widest_count = 54;      // "120/140"
constexpr float widest_in_a_crowd = 27; // with three goals or more: up to the next picture
constexpr float room_for_share = 8;     // the coins of the road need more of it than the boss beside them

// The plate holds up to four.
constexpr std::array<std::array<float, 4>, 4> places{{
	{156},
	{113, 199},
	{98, 156, 214},
	{88, 132, 176, 220},
}};

void setScorePanel(bool shown)
{
	Node* panel = gui17_Table.gameLayer->member("score_goal");
	if (!panel)
		return;
	panel->visible = shown;
	if (auto* target = panel->member<Label>("target"); target && shown)
		target->setText(getCommaNumberString(PGameData.pCRecords.front().value));
}

int missing(const GoalRecord& goal)
{
	return std::max(goal.num - goal.Index, 0);
}

// On the road: coins so far out of those at which the boss falls, and whether it has. Else nothing.
std::string shareOfBoss(const GoalRecord& goal)
{
	const std::optional<BoardBoss>& boss = PGameData.SWMonster;
	if (goal.type == pType_Barrier_CNFill && boss && boss->blood > 0)
		return std::to_string(goal.Index) + "/" + std::to_string(boss->coinCount);
	if (goal.type == pType_StarWarMonster && MapCondition(PGameData.wayPoint)->roadInfo)
		return boss && boss->blood == 0 ? "1/1" : "0/1";
	return {};
}
}

bool isScoreLevel()
{
	return PGameData.gameSubType == PVEPlayModelScore;
}

void makeGoalBar()
{
	setScorePanel(isScoreLevel());
	if (isScoreLevel())
		return;
	const auto& row = places[std::min(PGameData.pCRecords.size(), places.size()) - 1];
	std::size_t k = 0;
	for (GoalRecord& goal : PGameData.pCRecords)
	{
		goal.pointX = row[k++ % row.size()] - (goal.type == pType_Barrier_CNFill ? room_for_share : 0);
		goal.pointY = height;
		if (PGameData.wayPoint == weekday_level && isMoonFestival())
			goal.icon = "Demand_56";
		const NodePtr counter =
			getPreloadingResources("Gui17_14", Point{static_cast<float>(goal.pointX), height + above});
		counter->name = "goal";
		showIcon(*counter, "icon", goal.icon, icon_square);
		counter->member("done")->visible = false;
		auto* count = counter->member<Label>("count");
		count->setMaxWidth(PGameData.pCRecords.size() > 2 ? widest_in_a_crowd : widest_count);
		count->setNumber(goal.num);
		count->visible = false;
		const float scale = PGameData.pCRecords.size() == places.size() ? small_for_four : 1;
		counter->scale = {scale, scale};
		counter->play("Empty");
		topBar()->addChild(counter, over_meter);
		goal.node = counter;
	}
}

void dropGoalBar()
{
	float delay = 0;
	for (const GoalRecord& goal : PGameData.pCRecords)
	{
		if (Node* counter = goal.node.get())
			counter->run(sequence(wait(delay),
				overshoot(moveTo(drop_seconds, {static_cast<float>(goal.pointX), height})),
				call([counter] { counter->play("down"); })));
		delay += next_goal_after;
	}
}

void removeGoalBar()
{
	for (const GoalRecord& goal : PGameData.pCRecords)
		if (goal.node)
			goal.node->remove();
}

void showGoalCount(const GoalRecord& goal)
{
	Node* counter = goal.node.get();
	if (!counter)
		return;
	auto* count = counter->member<Label>("count");
	Node* done = counter->member("done");
	if (const std::string share = shareOfBoss(goal); !share.empty())
	{
		count->setText(share);
		count->visible = true;
		return;
	}
	const bool open = goal.num == 0;
	const bool reached = !open && missing(goal) == 0;
	count->setNumber(open ? goal.Index : missing(goal));
	count->visible = !reached;
	if (reached && !done->visible)
	{
		done->visible = true;
		done->scale = {2.6f, 2.6f};
		done->run(sequence(easeIn(scaleTo(0.16f, 0.85f), 3), overshoot(scaleTo(0.18f, 1))));
	}
}

void pveTopbarRefresh()
{
	for (const GoalRecord& goal : PGameData.pCRecords)
		showGoalCount(goal);
}

void refreshPVERecorElementZ(GoalRecord& goal)
{
	showGoalCount(goal);
	if (Node* counter = goal.node.get())
		counter->play("Gain1");
}
