#include "world_map/player_boat.h"

#include "board/game.h"
#include "core/clock.h"
#include "core/steps.h"
#include "engine/scene/actions.h"
#include "engine/scene/list_view.h"
#include "engine/settings.h"
#include "player/client.h"
#include "player/player.h"
#include "player/social/portrait.h"
#include "rules/events/rescue.h"
#include "rules/levels/lessons.h"
#include "runtime/player.h"
#include "runtime/screens/events.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/map_table.h"
#include "runtime/state/setting_keys.h"
#include "runtime/state/tables.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/sounds.h"
#include "world_map/friends_on_map.h"
#include "world_map/level_panel.h"
#include "world_map/level_taps.h"
#include "world_map/map_screen.h"
#include "world_map/new_stars.h"
#include "world_map/pages.h"
#include "world_map/places.h"
#include "world_map/story.h"

#include <algorithm>
#include <array>

namespace
{
constexpr const char* boat_layout = "Gui16.2";
constexpr const char* splash_layout = "Gui16.3";
constexpr Point above_level{0, 50};
constexpr Rect face_in_picture{6, 6, 77, 77};
constexpr float splash_below_boat = 25;
constexpr int under_boat = above_friends - 1;

constexpr float map_follows = 0.3f; // seconds in which it glides on to the new level
constexpr double sails_after = 0.3;
constexpr float sail_seconds = 0.4f;
constexpr double story_after = 1.2; // the boat has arrived

// Stories begin at these: nothing may be touched on the way there.
constexpr std::array quiet_levels = {1004, rescue_lesson_level, 1041, 1081, 1121, 1161, 1201};

int boat_level = MIN_MAPID;

// One for the whole run, whatever becomes of the pages.
const NodePtr& boat()
{
	auto& kept = PreLoadingGlobalResource.layouts[boat_layout];
	if (kept.empty())
	{
		kept.push_back(getLayoutNode(boat_layout));
		kept.front()->name = "boat";
	}
	return kept.front();
}

Point boatPoint(int level)
{
	return levelPoint(level) + above_level;
}

void putBoat(Node& page, Point place)
{
	const NodePtr node = boat();
	node->remove();
	node->position = place;
	page.addChild(node, above_friends);
	node->play("Default Timeline");
}

void boatLiesAt(int level)
{
	boat_level = level;
	if (Node* page = pageOf(level))
		putBoat(*page, boatPoint(level));
	else
		boat()->remove();
}

// --- What happens at the new level.

// The server may take it back while the boat is on its way.
bool isReached(int level)
{
	return level <= getFirstMaxMapID();
}

void offerLevel(int level)
{
	if (gui27_Table.gameLayer && isReached(level))
		popUpGateWayView(level, *gui27_Table.gameLayer);
}

// The player has opened something while the boat was on its way. A level's panel alone doesn't count: an
// older level's closes, and over the new one's the story is told.
bool isPlayerBusy()
{
	return levelOnPanel() ? isLevelPanelCovered() : isMapCovered();
}

// The story of a level waits until the player has closed what he is busy with. The level is offered only to
// a player who has begun nothing on the way.
void tellOfLevel(int level, bool is_busy)
{
	std::function<void()> offer;
	if (!is_busy && !gui27_Table.isOpenNewGame && levelOnPanel() != level)
		offer = [level] { offerLevel(level); };
	const auto tell = [level, offer = std::move(offer)]
	{
		if (level == getFirstMaxMapID()) // else the server has taken it back, or the player has gone on
			playDialogue(level, Story::after, offer);
	};
	is_busy ? whenMapIsFree(tell) : tell();
}

void boatHasArrived()
{
	const int level = gui27_Table.currentUnit;
	gui27_Table.probeAnimate = false;
	removeCoverOfVoyage();
	const bool is_busy = isPlayerBusy();
	if (!is_busy && levelOnPanel() != level && !isLevelStarting())
		leaveLevelPanel();
	refrshVersion();
	if (explainRescue())
		return;
	tellOfLevel(level, is_busy);
	gui27_Table.isOpenNewGame = false;
	gui27OnintLastCallBack();
}

void setSail()
{
	bombAndMoveShipAction(gui27_Table.currentUnit);
	battlePlaySound(Sound::effect, "QV_push.mp3");
	after(story_after, mapVisit(), boatHasArrived);
}
}

void refreshBoat()
{
	if (!g_client.player)
		return;
	const CommonSocialData me = getMyCommonSocialData();
	if (auto* picture = boat()->member<Sprite>("face"))
		showFace(*picture, me, face_in_picture);
	if (auto* picture = gui27_Table.gameLayer ? gui27_Table.gameLayer->member<Sprite>("home_face") : nullptr)
		showFace(*picture, me, face_in_picture);
	const std::int64_t vip = g_client.player->mAccMgr.unit.VipLevel;
	if (auto* badge = boat()->member<Sprite>("vip"))
	{
		badge->visible = vip > 0;
		badge->setFrame(vip > 1 ? "XCUI16_81" : "XCUI16_80");
	}
}

void turnBoatBack()
{
	if (getFirstMaxMapID() < gui27_Table.currentUnit)
		showReachedLevels();
}

void showReachedLevels()
{
	gui27_Table.currentUnit = getFirstMaxMapID();
	if (gui27_Table.wayPoint > gui27_Table.currentUnit && gui27_Table.wayPoint <= MAX_MAPID)
		gui27_Table.moduleLayer.remove();
	rebuildPages();
	openShipAnimation(gui27_Table.currentUnit);
}

void openShipAnimation(int level)
{
	moveship(level);
	boatLiesAt(level);
}

void putBoatOnPage(Node& page)
{
	if (getGateWayIndex(boat_level).page == page.tag)
		putBoat(page, boatPoint(boat_level));
}

bool explainRescue()
{
	const MissionRecord* first_friend = g_client.player->mMissionMgr.getUnit(first_mission);
	const bool asks_in_vain = !first_friend || !canBeSaved(*first_friend, wallSeconds());
	if (gui27_Table.currentUnit != rescue_lesson_level || asks_in_vain ||
		!showRescueGuider(gui27OnintLastCallBack))
		return false;
	gui27_Table.canTouch = true;
	return true;
}

bool isRescueUnknown()
{
	return ENABLE_ROOKIE2 && gui27_Table.currentUnit == rescue_lesson_level &&
		playCountPve(rescue_lesson_level) == 0 &&
		!settingBool(setting_key::panelLessonSeen(rescue_lesson_level));
}

void removeCoverOfVoyage()
{
	if (gui27_Table.moduleLayer1)
		gui27_Table.moduleLayer1->remove();
}

void pushNewGateWayPoint(bool from_gate)
{
	const int level = gui27_Table.currentUnit;
	if (!from_gate)
	{
		const bool quiet = std::find(quiet_levels.begin(), quiet_levels.end(), level) != quiet_levels.end();
		gui27_Table.moduleLayer1 =
			quiet ? &showModulLayer(*gui27_Table.gameLayer) : &touchModulLayer(*gui27_Table.gameLayer);
		if (!quiet)
			gui27_Table.canTouch = true;
	}
	openShipAnimation(level - 1);
	moveship(level, map_follows);
	after(sails_after, mapVisit(), [] { flyNewStars(setSail); });
}

void JumpNewGateWay()
{
	gui27_Table.moduleLayer.remove();
	removeCoverOfVoyage();
	nextLevelIsWanted(gui27_Table.currentUnit + 1);
	gui27_Table.isOpenNewGame = false;
	const int level = getFirstMaxMapID();
	const bool waits_at_gate = std::exchange(gui27_Table.currentUnit, level) == level;
	rebuildPages();
	moveship(level, map_follows);
	if (waits_at_gate)
		return;
	battlePlaySound(Sound::effect, "QV_push.mp3");
	const auto sail = [level]
	{
		gui27_Table.moduleLayer1 = &touchModulLayer(*gui27_Table.gameLayer);
		bombAndMoveShipAction(level,
			[level]
			{
				removeCoverOfVoyage();
				tellOfLevel(level, isPlayerBusy());
			});
	};
	featureAnimation([level, sail] { playDialogue(level, Story::before, sail); });
}

void bombAndMoveShipAction(int level, std::function<void()> done)
{
	Node* page = pageOf(level);
	float splash_seconds = 0;
	if (page)
	{
		const NodePtr splash = getLayoutNode(splash_layout, boatPoint(level) - Point{0, splash_below_boat});
		page->addChild(splash, under_boat);
		splash->play(
			"Default Timeline", [splash = splash.get()] { removeNodeWhenActionEnd(*splash, "fade"); });
		splash_seconds = splash->timelineLength("Default Timeline");
	}
	after(splash_seconds, mapVisit(),
		[level]
		{
			revealLevel(std::min(level, gui27_Table.currentUnit));
			const Node* from = pageOf(level - 1);
			const Node* to = pageOf(level);
			if (from && to && isReached(level))
				boat()->run(easeInOut(::moveTo(sail_seconds, to->convertTo(*from, boatPoint(level)))));
		});
	after(splash_seconds + sail_seconds, mapVisit(),
		[level, done = std::move(done)]
		{
			boatLiesAt(std::min(level, gui27_Table.currentUnit));
			if (done)
				done();
		});
}
