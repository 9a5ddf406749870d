#include "world_map/missing_stars.h"

#include "engine/scene/list_view.h"
#include "engine/scene/widgets.h"
#include "player/client.h"
#include "player/player.h"
#include "rules/define.h"
#include "runtime/names.h"
#include "runtime/screens/shop.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/map_table.h"
#include "runtime/text/texts.h"
#include "runtime/ui/level_rows.h"
#include "runtime/ui/popup.h"

#include <algorithm>
#include <string>
#include <vector>

namespace
{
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

void closeList()
{
	list.popup.close();
}

void goToLevel(int level, Button*)
{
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
	showLevelRows(*list.popup.member<ListView>("levels"), list.levels);
}

void loadMissingStars()
{
	list = {};
	declareVar("XCmenuhomepageSelector02_04", closeList);
	declareVar("XCmenuhomepageSelector02_05", goToLevel);
	declareVar("XCmenuhomepageSelector02_06", [] { win27_22_init(privileges_tab); });
}
