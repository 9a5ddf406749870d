#include "runtime/ui/level_rows.h"

#include "engine/scene/list_view.h"
#include "runtime/text/level_names.h"
#include "runtime/ui/popup.h"

namespace
{
constexpr int levels_a_row = 4;
constexpr int most_stars = 3;

void fillSlot(const Node& slot, const ReachedLevelRecord& record)
{
	memberOf(slot, "button")->tag = static_cast<int>(record.mapId);
	setNumber(slot, "number", levelNumber(record.mapId));
	for (int star = 1; star <= most_stars; ++star)
		show(slot, "star_" + std::to_string(star), record.honorPve >= star);
}

void fillRow(const Node& node, int row, const std::vector<ReachedLevelRecord>& levels)
{
	for (int place = 1; place <= levels_a_row; ++place)
	{
		Node& slot = *node.child(place);
		const auto index = static_cast<std::size_t>(row * levels_a_row + place - 1);
		slot.visible = index < levels.size();
		if (slot.visible)
			fillSlot(slot, levels[index]);
	}
}
}

void showLevelRows(ListView& list, std::vector<ReachedLevelRecord> levels)
{
	const int rows = (static_cast<int>(levels.size()) + levels_a_row - 1) / levels_a_row;
	list.showRows(rows, [shown = std::move(levels)](int row, Node& node) { fillRow(node, row, shown); });
}
