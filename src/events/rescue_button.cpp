// The rescue's button on the map: there from the first day until the last reward, with the time that is left
// for today's friend.
#include "core/clock.h"
#include "core/steps.h"
#include "events/rescue.h"
#include "player/client.h"
#include "player/player.h"
#include "rules/tables.h"
#include "runtime/screens/events.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/map_table.h"
#include "runtime/text/formats.h"

#include <algorithm>

namespace
{
Handle<Node> mission_clock; // lies on the map, and goes with the visit

struct Standing
{
	std::int64_t latest = 0; // the last mission that has begun; 0 for none
	RescueTip tip = RescueTip::none;
};

Standing standingOf(missionMgr& missions, std::int64_t now)
{
	Standing standing;
	bool all_claimed = true;
	for (const RescueMission& mission : RescueConf())
	{
		const MissionRecord* day = missions.getUnit(mission.id);
		if (!day)
			return {};
		if (now > startOf(*day, now))
			standing.latest = mission.id;
		if (day->isDone == MISSION_DONE)
			standing.tip = RescueTip::reward_waits;
		else if (isUnsaved(*day) && isRunning(*day, now))
			standing.tip = std::max(standing.tip, RescueTip::friend_waits);
		all_claimed = all_claimed && day->isDone == MISSION_CLAIMED;
	}
	return all_claimed ? Standing() : standing;
}

void showTimeLeft(std::int64_t mission)
{
	const MissionRecord* day = g_client.player ? g_client.player->mMissionMgr.getUnit(mission) : nullptr;
	const std::int64_t left = day && isUnsaved(*day) ? day->dateEnd - wallSeconds() : 0;
	const bool is_today = left > 0 && left <= ONE_DAY_SEC; // else the clock is wrong, or was
	setMapButtonNote(MapButton::rescue, is_today ? getTimeSys(static_cast<int>(left)) : "");
}
}

void checkMissionBtnIsShow()
{
	if (!gui27_Table.gameLayer || !g_client.player)
		return;
	forgetOtherAccountsRescue();
	const Standing standing = standingOf(g_client.player->mMissionMgr, wallSeconds());
	gui27_Table.missionTip = standing.tip;
	showMapButton(MapButton::rescue, standing.latest != 0);
	if (mission_clock)
		mission_clock->remove();
	if (standing.latest == 0)
		return;
	showTimeLeft(standing.latest);
	const NodePtr clock = makeNode();
	gui27_Table.gameLayer->addChild(clock);
	mission_clock = clock;
	every(1, clock->lifetime(), [mission = standing.latest] { showTimeLeft(mission); });
}
