#include "world_map/missing_stars.h"

#include "engine/list_view.h"
#include "engine/widgets.h"
#include "player/client.h"
#include "player/player.h"
#include "rules/define.h"
#include "runtime/map_table.h"
#include "runtime/names.h"
#include "runtime/popup.h"
#include "runtime/screens/shop.h"
#include "runtime/screens/world_map.h"
#include "runtime/texts.h"

#include <algorithm>
#include <string>
#include <vector>

namespace
{
constexpr int levels_a_row = 4;
constexpr int most_stars = 3;

struct MissingStars
{
	Popup popup;
	std::vector<ReachedLevelRecord> levels;
	std::int64_t missing = 0;
};
MissingStars list;

void findLevels()
{
	list.levels.clear();
	list.missing = 0;
	for (int level = MIN_MAPID; level <= gui27_Table.currentUnit; ++level)
	{
		const ReachedLevelRecord* record = g_client.player->mMapMgr.getUnit(level);
		if (!record || record->honorPve == most_stars)
			continue;
		list.levels.push_back(*record);
		list.missing += most_stars - std::max<std::int64_t>(record->honorPve, 0);
	}
}

int rowCount()
{
	return (static_cast<int>(list.levels.size()) + levels_a_row - 1) / levels_a_row;
}

void fillRow(int row, Node& node)
{
	for (int place = 1; place <= levels_a_row; ++place)
	{
		Node& slot = *node.child(place);
		const auto index = static_cast<std::size_t>(row * levels_a_row + place - 1);
		slot.visible = index < list.levels.size();
		if (!slot.visible)
			continue;
		const ReachedLevelRecord& record = list.levels[index];
		setNumber(slot, "number", record.mapId % 1000);
		for (int star = 1; star <= most_stars; ++star)
			show(slot, "star_" + std::to_string(star), record.honorPve >= star);
	}
}

void closeList()
{
	list.popup.close();
}

void goToLevel(int, Button* button)
{
	const Node& slot = *button->parent();
	const auto index = static_cast<std::size_t>(slot.parent()->tag * levels_a_row + slot.tag - 1);
	const auto level = static_cast<int>(list.levels.at(index).mapId);
	closeList();
	if (gui27_Table.gameLayer)
		popUpGateWayView(level, *gui27_Table.gameLayer);
}
}

void gui02Init()
{
	if (!gui27_Table.gameLayer)
		return;
	findLevels();
	list.popup.open("Gui02.1", {.parent = gui27_Table.gameLayer.get()});
	list.popup.setText("header", text(94) + std::to_string(list.missing) + text(95));
	list.popup.member<ListView>("levels")->showRows(rowCount(), fillRow);
}

void loadMissingStars()
{
	list = {};
	declareVar("XCmenuhomepageSelector02_04", closeList);
	declareVar("XCmenuhomepageSelector02_05", goToLevel);
	declareVar("XCmenuhomepageSelector02_06", [] { win27_22_init(1); });
}
