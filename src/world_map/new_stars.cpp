#include "world_map/new_stars.h"

#include "board/attempt.h"
#include "board/level.h"
#include "core/steps.h"
#include "engine/scene/actions.h"
#include "engine/scene/widgets.h"
#include "player/client.h"
#include "player/player.h"
#include "rules/levels/lessons.h"
#include "rules/tables.h"
#include "runtime/player.h"
#include "runtime/screens/events.h"
#include "runtime/state/map_table.h"
#include "runtime/ui/counting.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/popup.h"
#include "world_map/map_screen.h"
#include "world_map/pages.h"
#include "world_map/top_bar.h"

#include <algorithm>
#include <array>
#include <string>
#include <utility>

namespace
{
constexpr double next_star_after = 0.25;
constexpr double tile_after = 0.6;
constexpr float flight_seconds = 0.5f;
constexpr double next_wave_after = 0.25;
constexpr double tile_empty_after = 0.6;
constexpr double flashes_end_after = 1.9; // from the opened tile until the map goes on
constexpr float star_scale = 0.5f;

// What the level just left has newly brought, until the map has shown it.
struct NewStars
{
	int level = 0;
	int before = 0;
	int now = 0;
};
NewStars to_fly, to_honour;

void flash(const char* counter)
{
	if (Node* icon = gui27_Table.gameLayer ? gui27_Table.gameLayer->member(counter) : nullptr)
	{
		const NodePtr light = getLayoutNode("Map_flash", icon->position);
		icon->parent()->addChild(light, icon->z() + 1);
		removeNodeWhenActionEnd(*light, "Timeline1");
	}
}

bool doNewStarsFly()
{
	return isThirdStarNew() && to_fly.level > last_lesson_level;
}

// By a win in time. A second chance may be for a level that was won before.
bool isFriendSaved()
{
	const RescueMission* day = to_honour.now > 0 ? rescueMissionAt(to_honour.level) : nullptr;
	const MissionRecord* mission = day ? g_client.player->mMissionMgr.getUnit(day->id) : nullptr;
	return mission && mission->isDone == MISSION_DONE &&
		g_client.player->mMissionMgr.saved_at == to_honour.level;
}

void flyStar(int level, int star)
{
	Node* node = levelNode(level);
	Node* mark = node ? node->member("stars")->child(star) : nullptr;
	if (!mark || !gui27_Table.gameLayer)
		return;
	Node& layer = *gui27_Table.gameLayer;
	const auto flyer = std::make_shared<Sprite>("XCUI07_0" + std::to_string(4 + star));
	flyer->position = mark->positionIn(layer);
	flyer->scale = {star_scale, star_scale};
	layer.addChild(flyer, above_popups);
	const Point to = counterIn(layer, "stars_icon");
	const Point middle = between(flyer->position, to, 0.5f) + Point{60, 0};
	flyer->run(sequence(together(easeIn(curveTo(flight_seconds, middle, to)), scaleTo(flight_seconds, 1),
							rotateBy(flight_seconds, 360)),
		removeNode()));
	after(flight_seconds, mapVisit(), [] { flash("stars_icon"); });
}

// --- The tile: energy flies from its first group, coins from its second.

struct RewardGroup
{
	char name;
	const char* counter;
	Balance balance;
};
constexpr std::array reward_groups = {
	RewardGroup{'A', "energy_icon", Balance::energy}, RewardGroup{'B', "coins_icon", Balance::coins}};

void flyReward(Node& tile, const RewardGroup& group, int place)
{
	Node* icon = tile.member(std::string(1, group.name) + std::to_string(place));
	if (!icon || !icon->parent()->visible || !gui27_Table.gameLayer) // a counter shines only when it is paid
		return;
	icon->run(sequence(easeIn(::moveTo(flight_seconds, counterIn(*icon->parent(), group.counter))),
		call([counter = group.counter] { flash(counter); }), removeNode()));
}

bool isPaid(const LevelReward& reward)
{
	return reward.value > 0 && (reward.type != "Power" || !areLevelsFree());
}

void openRewardTile(int level, int stars, const std::function<void()>& done)
{
	Node* node = levelNode(level);
	const MapRecord* record = MapCondition(level);
	if (!node || !record)
		return done();
	const NodePtr tile = getLayoutNode("Gui27.26", node->positionIn(*gui27_Table.gameLayer));
	gui27_Table.gameLayer->addChild(tile, above_popups);
	const auto& rewards = record->awards[static_cast<std::size_t>(stars) - 1];
	const double opened = tile->timelineLength("Timeline1");
	for (std::size_t group = 0; group < reward_groups.size(); ++group)
	{
		const bool is_paid = group < rewards.size() && isPaid(rewards[group]);
		tile->member(std::string("group_") + reward_groups[group].name)->visible = is_paid;
		if (is_paid)
			flightSetsOff(reward_groups[group].balance, opened + flight_seconds);
	}
	tile->play("Timeline1");
	for (int wave = 1; wave <= 3; ++wave)
		after(opened + (wave - 1) * next_wave_after, tile->lifetime(),
			[&tile = *tile, wave]
			{
				flyReward(tile, reward_groups[0], wave);
				flyReward(tile, reward_groups[1], 4 - wave);
			});
	after(opened + tile_empty_after, tile->lifetime(), [&tile = *tile] { tile.play("gone"); });
	after(opened + flashes_end_after, mapVisit(),
		[tile, done]
		{
			tile->remove();
			done();
		});
}

void starMoveAnimation(const NewStars& stars, std::function<void()> done)
{
	for (int star = stars.before + 1; star <= stars.now; ++star)
		after(
			(star - 1) * next_star_after, mapVisit(), [level = stars.level, star] { flyStar(level, star); });
	after(tile_after, mapVisit(),
		[stars, done = std::move(done)]
		{
			openRewardTile(stars.level, stars.now, done);
			tellWhatWasKept(Later::stars);
		});
}
}

// Only what was booked counts: an event, or a hero on trial, brings a level no stars.
void takeNewStars()
{
	const int stars = std::exchange(PGameData.honor, 0);
	const ReachedLevelRecord* booked = g_client.player->mMapMgr.getUnit(PGameData.wayPoint);
	to_fly = booked && booked->honorPve >= stars
		? NewStars{PGameData.wayPoint, std::max(PGameData.preHonor, 0), stars}
		: NewStars();
	to_honour = to_fly;
	if (!doNewStarsFly())
		tellWhatWasKept(Later::stars);
}

bool isThirdStarNew()
{
	return to_fly.now == 3 && to_fly.before < 3;
}

void flyNewStars(std::function<void()> done)
{
	const bool are_shown = doNewStarsFly();
	const NewStars stars = std::exchange(to_fly, {});
	if (are_shown)
		starMoveAnimation(stars, std::move(done));
	else
		done();
}

void featureAnimation(std::function<void()> done)
{
	const bool is_saved = isFriendSaved();
	to_honour = {};
	g_client.player->mMissionMgr.saved_at = 0;
	if (is_saved)
		gui20Init(std::move(done));
	else
		done();
}
