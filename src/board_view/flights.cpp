#include "board_view/flights.h"

#include "board/game.h"
#include "board/obstacles/step_ball.h"
#include "board_view/pieces.h"
#include "board_view/places.h"
#include "board_view/sparks.h"
#include "engine/scene/actions.h"
#include "engine/scene/widgets.h"
#include "runtime/screens/level.h"
#include "runtime/state/battle_table.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace
{
constexpr float goal_flight = 0.4f;
constexpr float a_column_earlier = 0.01f; // pieces of one row leave one after the other
constexpr float door_speed = 200;         // points a second
constexpr float door_turns = -1080;       // degrees
constexpr float booster_flight = 0.33f;
constexpr float moves_flight = 0.3f;
constexpr float points_flight = 0.7f;
constexpr float meter_counts_after = 0.2f;
constexpr Point moves_counter{280, 450}; // of the top area
constexpr float screen_width = 320;

const Spray goal_trail{.frames = {"Fx_sparkle"},
	.count = 1,
	.seconds = 0.45f,
	.speed = 14,
	.gravity = -50,
	.start_scale = 0.5f,
	.end_scale = 0.1f,
	.area = 3,
	.light = true};

// A bow between two places; it swings out to the side on which there is more room.
Point bowControl(Point from, Point to)
{
	constexpr float swing = 0.28f;
	const Point way = to - from;
	const float side = from.x < screen_width / 2 ? -1.0f : 1.0f;
	return between(from, to, 0.4f) + Point{side * std::abs(way.y) * swing, -way.y * 0.1f};
}

Point onBow(Point from, Point control, Point to, float part)
{
	return between(between(from, control, part), between(control, to, part), part);
}

// Light that stays behind on the way.
void leaveTrail(const Node& layer, Point from, Point control, Point to, float delay, float seconds)
{
	constexpr int lights = 7;
	const Node* board = boardLayer();
	for (int i = 1; i < lights; ++i)
	{
		const float part = static_cast<float>(i) / lights;
		const Point at = onBow(from, control, to, part * part * (3 - 2 * part));
		spray(
			goal_trail, gameViewPointConvertTo(at, *board, &layer), {255, 240, 170}, delay + part * seconds);
	}
}

void takeUp(Node& flyer, Node& layer, Cell from)
{
	constexpr int nearest = 8;
	const Point place = flyer.positionIn(layer);
	flyer.depth = 0;
	flyer.moveTo(layer, nearest - from.key());
	flyer.position = place;
}

void flyToCounter(Node& flyer, Node& layer, const Flight& flight, const Node& counter, float delay)
{
	const Point from = flyer.position;
	const Point to = counter.member("icon")->positionIn(layer);
	const Point control = bowControl(from, to);
	leaveTrail(layer, from, control, to, delay, goal_flight);
	flyer.run(sequence(wait(delay),
		together(
			easeInOut(curveTo(goal_flight, control, to)), easeIn(scaleTo(goal_flight, flight.end_scale)))));
}

void flyThroughDoor(Node& flyer, const Flight& flight, Node& door, float delay, float seconds)
{
	const Point from = flyer.position;
	const Point top = door.position;
	const Point to = door.member("sign")->positionIn(*flyer.parent());
	// Straight up, and straight to the left, it swings by the corner of the screen.
	const bool by_corner = (top.y > from.y && top.x == from.x) || (top.y == from.y && top.x < from.x);
	const bool first_up = (top.y <= from.y) == (from.x <= top.x);
	const Point control = by_corner ? Point{} : first_up ? Point{from.x, top.y} : Point{top.x, from.y};
	if (door.timelinePlaying() == "Timeline1")
		door.play("Timeline2"); // it looks forward to its guests
	flyer.run(sequence(wait(delay),
		together(curveTo(seconds, from, control, to), scaleTo(seconds, flight.end_scale),
			rotateBy(seconds, door_turns))));
}

void enterDoor(Node& door)
{
	if (door.timelinePlaying() != "Timeline3") // it is taking a new colour
		door.play("Welcome", [&door] { door.play("Timeline1"); });
}

// Great deeds are written large; thousands come in heaps, and must not cover each other.
float pointsSize(int points)
{
	return points < 50 ? 0.7f : points < 150 ? 0.85f : points < 300 ? 1.0f : points < 1000 ? 1.3f : 0.7f;
}

// An arrow of light from one place to another of the same layer.
void flyStar(Node* layer, Point from, Point to, float seconds)
{
	if (!layer)
		return;
	const NodePtr star = getPreloadingResources("Element07.1", from);
	star->play("Default Timeline");
	layer->addChild(star, 10);
	star->run(sequence(easeInOut(curveTo(seconds, bowControl(from, to), to)), removeNode()));
}
}

void elementCollectionS(Node* flyer, const Flight& flight, GoalRecord& goal)
{
	Node* door = flight.door && !PGameData.stepRewardEnd ? flight.door->node.get() : nullptr;
	const float delay = a_column_earlier * static_cast<float>(pMaxCol - flight.from.col);
	const float seconds = door ? length(door->position - cellPoint(flight.from)) / door_speed : goal_flight;

	later(flight.seconds_before,
		[=, flyer = Handle<Node>(flyer), door = Handle<Node>(door), counter = goal.node]
		{
			Node* layer = upperEffects();
			if (!flyer || !layer)
				return;
			takeUp(*flyer, *layer, flight.from);
			if (door)
				flyThroughDoor(*flyer, flight, *door, delay, seconds);
			else if (counter)
				flyToCounter(*flyer, *layer, flight, *counter, delay);
		});
	later(flight.seconds_before + delay + seconds,
		[flyer = Handle<Node>(flyer), door = Handle<Node>(door), goal = &goal]
		{
			if (flyer)
				flyer->remove();
			if (door)
				enterDoor(*door);
			refreshPVERecorElementZ(*goal);
			RookieGuider2("806");
		});
}

void flyGoalIcon(const layerHit& hit)
{
	constexpr float size = 0.65f;
	if (!hit.willMoveto || !hit.pCRecord)
		return;
	const Flight flight{.from = {hit.row, hit.col}};
	NodePtr icon;
	if (Node* layer = upperEffects())
	{
		icon = std::make_shared<Sprite>(hit.pCRecord->icon);
		icon->position = cellPointOn(*layer, flight.from);
		icon->scale = {0, 0};
		layer->addChild(icon);
		icon->run(overshoot(scaleTo(static_cast<float>(flight.seconds_before), size)));
	}
	elementCollectionS(icon.get(), flight, *hit.pCRecord);
}

void pveElementScoreUpLoadAnimate(int points, Cell at, double delay, Done arrived)
{
	if (Node* layer = lowerEffects())
	{
		const float size = pointsSize(points);
		const float room = size * 5 * static_cast<float>(std::to_string(points).size());
		Point place = cellPointOn(*layer, at) + Point{0, 6};
		place.x = std::clamp(place.x, room, screen_width - room);
		Node* rising = showEffect(layer, "Gui17_13", place, "Timeline1", 2);
		rising->scale = {size, size};
		if (auto* label = rising->member<Label>("points"))
			label->setNumber(points);
	}
	later(delay,
		[at]
		{
			Node* layer = lowerEffects();
			Node* meter = gui17_Table.scoreUFO.get();
			if (!layer || !meter)
				return;
			const Point from = cellPointOn(*layer, at);
			const Point to = meter->positionIn(*layer) - Point{0, 5};
			const NodePtr spark = getPreloadingResources("EffectA_16", from);
			spark->play("Default Timeline");
			layer->addChild(spark, 1);
			spark->run(sequence(easeInOut(curveTo(points_flight, bowControl(from, to), to)), removeNode()));
		});
	later(delay + points_flight,
		[]
		{
			if (Node* meter = gui17_Table.scoreUFO.get())
				playIfKnown(*meter, "Timeline2");
		});
	later(delay + points_flight + meter_counts_after, std::move(arrived));
}

void pveTempItemCollectionS(Cell from, int item, Done arrived)
{
	const Node* cell = boosterInBar(item);
	if (Node* layer = upperEffects(); layer && cell)
	{
		const Point start = cellPointOn(*layer, from);
		showEffect(layer, "Element07.2", start, "Default Timeline", 9);
		flyStar(layer, start, cell->positionIn(*layer), booster_flight);
	}
	later(cell ? booster_flight : 0, std::move(arrived));
}

void PVEBombAddStepAnimation(Cell from, Done arrived)
{
	Node* layer = upperEffects();
	if (const Node* top = gui17_Table.UpLayer.get(); layer && top)
		flyStar(layer, cellPointOn(*layer, from), top->convertTo(*layer, moves_counter), moves_flight);
	later(moves_flight, std::move(arrived));
}
