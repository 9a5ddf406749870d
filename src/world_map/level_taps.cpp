#include "world_map/level_taps.h"

#include "board/attempt.h"
#include "core/clock.h"
#include "engine/scene/touch.h"
#include "engine/scene/widgets.h"
#include "player/client.h"
#include "player/player.h"
#include "runtime/names.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/map_table.h"
#include "world_map/chapter_gate.h"
#include "world_map/map_screen.h"
#include "world_map/pages.h"
#include "world_map/places.h"

namespace
{
int next_level = 0;
double next_level_wanted_at = -1; // game time

// Level 40 was won, and the gate behind it is closed: the boat stays at 40. A player who taps on may hit the boat
// or its level, and means level 41: so the tap is for the gate.
bool isGateMeant()
{
	const ReachedLevelRecord* mine = g_client.player->mMapMgr.getUnit(gui27_Table.currentUnit);
	return mine && isPassed(*mine) && !isLevelMeant(gui27_Table.currentUnit);
}

void tapLevel(int, Button* button)
{
	const Node& node = *button->parent();
	const int page = node.parent()->tag;
	const int level = levelAt(page, node.tag);
	const bool is_boat_under_way = bool(gui27_Table.moduleLayer1);
	if (!gui27_Table.canTouch || !gui27_Table.gameLayer || is_boat_under_way)
		return;
	if (level == gui27_Table.currentUnit && isGateMeant())
		return tapGate();
	if (!isLevelMeant(level))
		return;
	noteThatPlayerActs();
	gui27_Table.currentIndex = page;
	gui27_Table.wayPoint = level;
	popUpGateWayView(level, *gui27_Table.gameLayer);
	PGameData.wayPoint = level;
}

void goToMyLevel()
{
	if (!gui27_Table.gameLayer)
		return;
	if (isGateMeant())
		return tapGate();
	moveship(gui27_Table.currentUnit);
	popUpGateWayView(gui27_Table.currentUnit, *gui27_Table.gameLayer);
}
}

void nextLevelIsWanted(int level)
{
	next_level = level;
	next_level_wanted_at = gameTime();
}

bool isNextLevelMeant()
{
	return rowOfTapsBegan() <= next_level_wanted_at;
}

bool isLevelMeant(int level)
{
	return !isNextLevelMeant() || level == next_level;
}

void loadLevelTaps()
{
	declareVar("XCmenuhomepageSelector27_02", tapLevel);
	declareVar("XCmenuhomepageSelector27_149", goToMyLevel); // the button that leads back to the boat
	declareVar("XCmenuhomepageSelector27_150", goToMyLevel); // and the boat itself
}
