#include "level/goal_panel.h"

#include "board/attempt.h"
#include "board/level.h"
#include "engine/scene/widgets.h"
#include "runtime/screens/level.h"
#include "runtime/text/formats.h"
#include "runtime/ui/popup.h"

#include <algorithm>
#include <array>

namespace
{
constexpr float goal_square = 38;
constexpr float level_icon_square = 17; // so that a square picture leaves the rim free
constexpr std::array<float, 4> goal_distances = {0, 78, 66, 55}; // by how many there are
constexpr float beside_seal = 6;                                 // a full row keeps clear of it

Node* slotOf(const Node& panel, std::size_t goal)
{
	return memberOf(panel, "slots")->child(static_cast<int>(goal) + 1);
}

void showGoals(const Node& panel, const std::vector<GoalEntry>& goals)
{
	const std::size_t count = std::min(goals.size(), goal_distances.size());
	const float middle = count == goal_distances.size() ? beside_seal : 0;
	for (std::size_t k = 0; k < count; ++k)
	{
		Node& slot = *slotOf(panel, k);
		slot.visible = true;
		slot.position.x =
			middle + goal_distances[count - 1] * (static_cast<float>(k) - static_cast<float>(count - 1) / 2);
		showIcon(slot, "icon", goals[k].icon, goal_square);
		setNumber(slot, "count", goals[k].num);
	}
}
}

void showIcon(const Node& holder, std::string_view member, std::string_view frame, float square)
{
	Sprite& icon = *holder.member<Sprite>(member);
	icon.setFrame(frame);
	const float scale = square / std::max({icon.size.width, icon.size.height, 1.0f});
	icon.scale = {scale, scale};
}

void setPVeInitViewInfo(const Node& panel, int level)
{
	const MapRecord* record = MapCondition(level);
	if (!record || record->passCondition.empty())
		return;
	if (record->goalMode == PVEPlayModelScore)
	{
		show(panel, "score_goal");
		setText(panel, "target", getCommaNumberString(record->passCondition.front().type));
		return;
	}
	showGoals(panel, record->passCondition);
	showLevelIcon(panel, *record);
}

void showLevelIcon(const Node& panel, const MapRecord& level)
{
	if (level.wayIcon.empty())
		return;
	show(panel, "seal");
	showIcon(panel, "level_icon", level.wayIcon, level_icon_square);
}

void markMissedGoals(const Node& panel)
{
	show(panel, "score_missed");
	std::size_t place = 0;
	for (const GoalRecord& goal : PGameData.pCRecords)
	{
		const Node* slot = slotOf(panel, place++);
		if (!slot)
			break;
		const int missing = goal.num - goal.Index;
		show(*slot, "tick", missing <= 0);
		show(*slot, "cross", missing > 0);
		show(*slot, "count", missing > 0);
		setNumber(*slot, "count", missing);
	}
}
