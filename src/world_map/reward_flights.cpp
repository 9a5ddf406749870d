#include "world_map/reward_flights.h"

#include "board/attempt.h"
#include "board/level.h"
#include "core/steps.h"
#include "engine/scene/actions.h"
#include "engine/scene/scenes.h"
#include "engine/scene/widgets.h"
#include "player/client.h"
#include "player/player.h"
#include "rules/levels/lessons.h"
#include "rules/shop/items.h"
#include "rules/tables.h"
#include "runtime/player.h"
#include "runtime/screens/events.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/map_table.h"
#include "runtime/ui/counting.h"
#include "runtime/ui/following.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/screen_fit.h"
#include "world_map/map_screen.h"
#include "world_map/pages.h"
#include "world_map/places.h"

#include <algorithm>
#include <array>
#include <string>
#include <utility>

namespace
{
// --- Toasts stand in the middle of the screen. What is won there gathers below their words.
constexpr float goods_below_words = 75;
constexpr float items_below_coins = 75; // or below the gold
constexpr float energy_below_words = 45;

// --- Stars of a level, and the tile with its rewards.
constexpr double next_star_after = 0.25;
constexpr double tile_after = 0.6;
constexpr float flight_seconds = 0.5f;
constexpr double next_wave_after = 0.25;
constexpr double tile_empty_after = 0.6;
constexpr double flashes_end_after = 1.9; // from the opened tile until the map goes on
constexpr float star_scale = 0.5f;

// --- Showers of coins and gold.
constexpr Point coins_aside{-10, 7};
constexpr Point gold_aside{10, -3};
constexpr Point gold_alone{-10, -3};
constexpr double shower_after = 0.7;
constexpr double next_piece_after = 0.06;
constexpr float piece_seconds = 0.4f;
constexpr float piece_grows_to = 1.25f;

// --- Boosters.
constexpr float item_seconds = 0.2f;
constexpr int item_places = 6;
constexpr int items_in_a_row = 3;
constexpr Size item_room{58, 60};
constexpr Point items_go_to{20, 30};  // the booster store, from the screen's lower left corner
constexpr int first_pack = 140000000; // several things at once have no picture of their own
constexpr int last_pack = 149999999;

// What the level just left has newly brought, until the map has shown it.
struct NewStars
{
	int level = 0;
	int before = 0;
	int now = 0;
};
NewStars to_fly, to_honour;

// Flights cross the whole screen, so they lie on the layer that all of it shares.
Node& flightLayer()
{
	return *runningScene()->children().front();
}

Point belowWords(Point from, float distance)
{
	return from == middle_of_screen ? from - Point{0, distance} : from;
}

// The middle of a counter's icon, in the space of the node that something flies in.
Point counterIn(const Node& space, const char* counter)
{
	const Node* icon = gui27_Table.gameLayer->member(counter);
	return icon ? icon->positionIn(space) : Point{};
}

void flash(const char* counter)
{
	if (Node* icon = gui27_Table.gameLayer ? gui27_Table.gameLayer->member(counter) : nullptr)
	{
		const NodePtr light = getLayoutNode("Map_flash", icon->position);
		icon->parent()->addChild(light, icon->z() + 1);
		removeNodeWhenActionEnd(*light, "Timeline1");
	}
}

// --- The stars.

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

// --- Showers.

// Where a flight is seen, and where it ends when that is not at the counters.
struct Course
{
	Node& layer = flightLayer();
	std::optional<Point> end = {};
};

struct Shower
{
	const char *layout, *counter, *sparkle;
	Balance balance;
	int pieces;
	double stays;
};
constexpr Shower gold_shower{"Gui16.5", "gold_icon", "Gui16.6", Balance::gold, 8, 0.1};
constexpr Shower coin_shower{"Gui16.7", "coins_icon", "Gui16.8", Balance::coins, 10, 0};

void flyPiece(Node& piece, const Shower& shower, const Course& course)
{
	if (!gui27_Table.gameLayer)
		return;
	piece.visible = true;
	const Node& space = *piece.parent();
	const Point to =
		course.end ? course.layer.convertTo(space, *course.end) : counterIn(space, shower.counter);
	piece.run(together(easeIn(::moveTo(piece_seconds, to)), scaleTo(piece_seconds, piece_grows_to)));
	const NodePtr sparkle = getLayoutNode(shower.sparkle);
	piece.addChild(sparkle);
	after(piece_seconds, sparkle->lifetime(), [&sparkle = *sparkle] { sparkle.play("Timeline1"); });
}

void playShower(const Shower& shower, Point from, const Course& course = {})
{
	if (!gui27_Table.gameLayer)
		return;
	const NodePtr burst = getLayoutNode(shower.layout, from);
	course.layer.addChild(burst, above_popups);
	holdScreensWhile(*burst);
	burst->play("Timeline1");
	if (!course.end) // else it flies past the counters
		flightSetsOff(shower.balance, shower_after + next_piece_after + piece_seconds);
	for (int i = 1; i <= shower.pieces; ++i)
		after(shower_after + next_piece_after * i, burst->lifetime(),
			[&burst = *burst, &shower, course, i]
			{
				if (Node* piece = burst.child(i))
					flyPiece(*piece, shower, course);
			});
	removeNodeByActionTime(*burst, burst->timelineLength("Timeline1") + static_cast<float>(shower.stays));
}

// --- Boosters.

// Which sprite shows the n-th of them.
constexpr std::array<std::array<int, 2>, item_places> item_slots{
	{{2, 3}, {1, 4}, {2, 2}, {1, 5}, {2, 1}, {1, 6}}};

bool isPack(int item)
{
	return item >= first_pack && item <= last_pack;
}

// Two stand side by side, four in two rows of two, five as three and two. The first row stands where they set out,
// the second below it.
void standInRows(const std::vector<Node*>& items)
{
	const int count = static_cast<int>(items.size());
	const int rows = (count + items_in_a_row - 1) / items_in_a_row;
	for (int i = 0; i < count; ++i)
	{
		const int in_a_row = (count + rows - 1) / rows;
		const int row = i / in_a_row;
		const int in_this_row = std::min(in_a_row, count - row * in_a_row);
		const float column = static_cast<float>(i % in_a_row) - static_cast<float>(in_this_row - 1) / 2;
		items[static_cast<std::size_t>(i)]->position = {
			column * item_room.width, -static_cast<float>(row) * item_room.height};
	}
}

void showItems(Node& layout, const std::vector<int>& items)
{
	std::vector<Node*> shown;
	for (std::size_t place = 0; place < item_slots.size(); ++place)
	{
		auto* picture = dynamic_cast<Sprite*>(layout.path({item_slots[place][0], item_slots[place][1]}));
		const ItemInfo* item = place < items.size() ? itemInfo(items[place]) : nullptr;
		if (!item || isPack(items[place]))
		{
			picture->remove();
			continue;
		}
		picture->setFrame(item->Icon);
		shown.push_back(picture);
	}
	standInRows(shown);
}

void flyItem(Node& layout, std::size_t place, Point end)
{
	Node* item = layout.path({item_slots[place][0], item_slots[place][1]});
	if (!item)
		return;
	const Point to = layout.parent()->convertTo(*item->parent(), end);
	item->run(sequence(easeIn(::moveTo(item_seconds, to)), removeNode()));
}

void flyItems(Point from, const std::vector<int>& items, const Course& course, std::function<void()> done)
{
	const NodePtr layout = getLayoutNode("Gui27.52", from);
	showItems(*layout, items);
	course.layer.addChild(layout, above_popups);
	holdScreensWhile(*layout);
	layout->play("Timeline1");
	const double shown = layout->timelineLength("Timeline1");
	const Point end = course.end.value_or(items_go_to - Point{0, tallScreenMargin()});
	for (std::size_t place = 0; place < item_slots.size(); ++place)
		after(shown + static_cast<double>(place) * item_seconds, layout->lifetime(),
			[&layout = *layout, place, end] { flyItem(layout, place, end); });
	after(shown + item_places * static_cast<double>(item_seconds), layout->lifetime(),
		[layout, done = std::move(done)]
		{
			layout->remove();
			if (done)
				done();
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

void dailyanimation1(Point from)
{
	playShower(gold_shower, belowWords(from, goods_below_words));
}

void dailyanimation2(Point from)
{
	playShower(coin_shower, belowWords(from, goods_below_words));
}

void dailyanimation3(Point from)
{
	const NodePtr tile = getLayoutNode("Gui27.26", belowWords(from, energy_below_words));
	tile->member("group_B")->visible = false;
	tile->member("group_A")->position.x = 0;
	flightLayer().addChild(tile, above_popups);
	holdScreensWhile(*tile);
	tile->play("Timeline1");
	const double opened = tile->timelineLength("Timeline1");
	flightSetsOff(Balance::energy, opened + item_seconds);
	constexpr std::array order = {"A3", "B1", "A2", "B2", "A1", "B3"};
	for (std::size_t i = 0; i < order.size(); ++i)
		after(opened + static_cast<double>(i) * item_seconds, tile->lifetime(),
			[&tile = *tile, name = order[i]]
			{
				Node* icon = tile.member(name);
				if (icon && gui27_Table.gameLayer)
					icon->run(sequence(
						::moveTo(item_seconds, counterIn(*icon->parent(), "energy_icon")), removeNode()));
			});
	removeNodeByActionTime(*tile, static_cast<float>(opened + order.size() * item_seconds));
}

void jumpanimation(Point from, std::int64_t money, std::int64_t gold, const std::vector<int>& items,
	std::function<void()> done)
{
	from = belowWords(from, goods_below_words);
	if (money > 0)
		dailyanimation2(from + coins_aside);
	if (gold > 0)
		dailyanimation1(from + (money > 0 ? gold_aside : gold_alone));
	const bool with_coins = money > 0 || gold > 0;
	flyItems(with_coins ? from - Point{0, items_below_coins} : from, items, {}, std::move(done));
}

void showOffReward(Node& layer, Point to, const std::vector<int>& items, std::function<void()> done)
{
	const Course course{layer, to};
	playShower(coin_shower, middle_of_screen + coins_aside, course);
	playShower(gold_shower, middle_of_screen + gold_aside, course);
	flyItems(middle_of_screen - Point{0, items_below_coins}, items, course, std::move(done));
}
