#include "world_map/markers.h"

#include "board/level.h"
#include "core/clock.h"
#include "core/steps.h"
#include "engine/scene/actions.h"
#include "player/client.h"
#include "player/player.h"
#include "rules/events/rescue.h"
#include "rules/tables.h"
#include "runtime/state/map_table.h"
#include "runtime/ui/layouts.h"
#include "world_map/places.h"

#include <algorithm>
#include <cmath>
#include <string>
#include <utility>

namespace
{
constexpr Point storm_from_level{6, 52};
constexpr Point ring_from_level{-1, 4};
constexpr float free_choice = 24;     // this near to the page's middle, a marker fits on either side
constexpr float room_for_cloud = 125; // a level further left has the map's buttons where its cloud would lie
constexpr int above_levels = 1;
constexpr int below_levels = -1;
constexpr float fade_seconds = 0.3f; // of a friend who begins or ends to call while the map is open

int stormMapId = 0; // 0 when the river has no more storms

// A friend who calls for help beside a level keeps clear of the buttons at the edge and, where there is a
// choice, of the player's boat at the level before.
bool hasRoomOnTheLeft(int level)
{
	const float x = levelPoint(level).x, from_middle = x - page_size.width / 2;
	return std::abs(from_middle) > free_choice ? from_middle > 0 : levelPoint(level - 1).x > x;
}

// The player's boat would hide the cloud, and so would friends' faces, which gather to the right of a level.
bool isStormOnTheLeft(int level)
{
	const float x = levelPoint(level).x;
	return gui27_Table.currentUnit == level - 1 ? levelPoint(level - 1).x > x : x > room_for_cloud;
}

bool isOnPage(int level, const Node& page)
{
	return level >= MIN_MAPID && getGateWayIndex(level).page == page.tag;
}

NodePtr mark(Node& page, const char* layout, Point at, int depth, bool on_the_left)
{
	const NodePtr marker = getLayoutNode(layout, at);
	if (on_the_left)
		marker->member("side")->position.x *= -1;
	page.addChild(marker, depth, no_tag);
	return marker;
}

// Only a friend who can be saved now calls. Before the rescue has begun, that is each of them. But it begins
// at level 8 alone, and a player who has brought his levels along from another account may be past that.
const RescueMission* friendWhoCalls()
{
	const bool is_still_ahead = gui27_Table.currentUnit < RescueConf().front().target;
	const auto calls = [is_still_ahead](const RescueMission& mission)
	{
		const MissionRecord* day =
			g_client.player ? g_client.player->mMissionMgr.getUnit(mission.id) : nullptr;
		return mission.target >= gui27_Table.currentUnit &&
			(day ? canBeSaved(*day, wallSeconds()) : is_still_ahead);
	};
	const auto next = std::ranges::find_if(RescueConf(), calls);
	return next == RescueConf().end() ? nullptr : &*next;
}

NodePtr showFriend(Node& page, const RescueMission* mission)
{
	const int level = mission ? static_cast<int>(mission->target) : 0;
	if (!isOnPage(level, page))
		return nullptr;
	const NodePtr ring =
		mark(page, "EffectS_27", levelPoint(level) + ring_from_level, below_levels, hasRoomOnTheLeft(level));
	setPicture(*ring, "friend", "Rescue_waiting_" + std::to_string(dayOfMission(mission->id)));
	ring->play("Timeline2");
	return ring;
}
}

void getShowStormMapId(int first_level)
{
	stormMapId = 0;
	for (int level = first_level; level <= MAX_MAPID && stormMapId == 0; ++level)
		if (const MapRecord* record = MapCondition(level); record && record->randomStorm)
			stormMapId = level;
}

void showStormNode(Node& page)
{
	if (isOnPage(stormMapId, page))
		mark(page, "Gui16.4", levelPoint(stormMapId) + storm_from_level, above_levels,
			isStormOnTheLeft(stormMapId))
			->play("Timeline1");
}

// A day may end while the map is open, or the wait for a second chance.
void showMissionNode(Node& page)
{
	const RescueMission* first = friendWhoCalls();
	every(1, page.lifetime(),
		[&page, shown = first, ring = Handle<Node>(showFriend(page, first))]() mutable
		{
			const RescueMission* next = friendWhoCalls();
			if (std::exchange(shown, next) == next)
				return;
			if (ring)
				ring->run(sequence(fadeTo(fade_seconds, 0), removeNode()));
			ring = showFriend(page, next);
			if (ring)
				ring->run(fadeTo(fade_seconds, std::exchange(ring->opacity, 0)));
		});
}
