// The turbo is a dragon boat in a channel whose water shines where a match has lit it. Arrows show where it
// wants to go, and a flag stands at the finish.
#include "board/obstacles/turbo.h"
#include "board/level.h"
#include "board_view/flights.h"
#include "board_view/obstacles/looks.h"
#include "board_view/places.h"
#include "board_view/sparks.h"
#include "engine/scene/actions.h"
#include "runtime/screens/level.h"
#include "runtime/ui/layouts.h"

namespace
{
constexpr float cell_seconds = 0.3f;
constexpr double revs = 0.5;
constexpr double brakes = 0.5;
constexpr double cheers = 0.3;
constexpr float hint_stays = 2;

const Spray wake{.frames = {"Fx_drop"}, .count = 5, .seconds = 0.4f, .speed = 60, .gravity = -260};
const Spray glitter{
	.frames = {"Fx_sparkle"}, .count = 4, .speed = 70, .gravity = 0, .start_scale = 0.5f, .light = true};
const Spray confetti{
	.frames = {"Fx_star", "Fx_petal_2", "Fx_petal_3"}, .count = 14, .seconds = 0.9f, .speed = 200};
const LayerLook flag_look{.layout = "Element26.4", .z = 60};

// By `Direction`.
constexpr const char* poses[] = {"Timeline1", "Up", "Down", "Left", "Right"};
constexpr const char* moves[] = {"Timeline1", "Moveup", "MoveDown", "MoveLeft", "MoveRight"};

// The frames "Element25_.." of the channel, by the two sides that it joins.
constexpr struct Shape
{
	Direction one, other;
	int dark, lit;
} shapes[] = {
	{direction_left, direction_right, 4, 10},
	{direction_up, direction_down, 5, 12},
	{direction_down, direction_left, 8, 11},
	{direction_up, direction_left, 7, 13},
	{direction_up, direction_right, 6, 14},
	{direction_down, direction_right, 3, 9},
};
constexpr Shape basin{direction_none, direction_none, 2, 1}; // at both ends

Direction towards(Cell from, Cell to)
{
	return getDirection(from.row, from.col, to.row, to.col);
}

Direction heading(const Layer& turbo)
{
	return towards(turbo.cell(), nextOnWay(turbo).value_or(turbo.cell()));
}

std::vector<int> pointsOfWay(int way)
{
	if (const MapRecord* level = MapCondition(PGameData.wayPoint))
		for (const auto& [key, layers] : level->pBuffData)
			for (const StartLayer& layer : layers)
				if (layer.type == pTYPE_Element_Turbo && layer.info.of<Turbo>().subType == way)
					return layer.info.of<Turbo>().points;
	return {};
}

// Where ways cross, the water opens into a basin too.
Shape shapeOf(const Layer& light)
{
	const auto& path = light.info.of<Light>().path;
	if (path.size() != 1)
		return basin;
	const auto& [way, point] = *path.begin();
	const std::vector<int> points = pointsOfWay(way);
	if (point.Index < 2 || point.Index >= std::ssize(points))
		return basin;
	const Direction back = towards(light.cell(), getRowCol(points[point.Index - 2]));
	const Direction on = towards(light.cell(), getRowCol(points[point.Index]));
	for (const Shape& shape : shapes)
		if ((shape.one == back && shape.other == on) || (shape.one == on && shape.other == back))
			return shape;
	return basin;
}

void buildLight(Layer& light)
{
	Node& channel = addLayerNode(light);
	light.node = &channel;
	const Shape shape = shapeOf(light);
	showFrame(channel, "dark", numbered("Element25_", shape.dark));
	showFrame(channel, "lit", numbered("Element25_", shape.lit));
	for (const auto& [way, point] : light.info.of<Light>().path)
		if (point.sPoint && !light.node2)
			light.node2 = &addLayerNode(light, flag_look);
}

std::string litOrDark(const Layer& light)
{
	return isLit(light) ? "Lit" : "Timeline1";
}

double lightUp(const layerHit& hit)
{
	showBarrierState(*hit.barrier);
	spray(glitter, cellPoint(hit.barrier->cell()), {255, 235, 150});
	return onlyCountHit(hit);
}

std::string pose(const Layer& turbo)
{
	return poses[heading(turbo)];
}

void buildTurbo(Layer& turbo)
{
	Node& boat = addLayerNode(turbo);
	turbo.node = &boat;
	boat.squash = {0.2f, 0.2f};
	boat.run(overshoot(squashTo(cell_seconds, {1, 1})));
	const NodePtr hint = getPreloadingResources("Help08", Point{});
	hint->play("Timeline1");
	boat.addChild(hint, -1);
	removeNodeByActionTime(*hint, hint_stays);
}

// It keeps looking the way that it did: only the boat itself plays.
void act(const LayerPtr& turbo, const char* timeline)
{
	if (Node* boat = turbo->node ? turbo->node->member("boat") : nullptr)
		boat->play(timeline);
}
}

const LayerLook turbo_look{.layout = "Element26", .z = 100, .build = buildTurbo, .rest = pose};
const LayerLook light_look{
	.layout = "Element26.1", .z = -3, .build = buildLight, .rest = litOrDark, .hit = lightUp};

void playLightStandByAnimation(const LayerPtr& light)
{
	showBarrierState(*light);
}

void playTurboAnimation(const LayerPtr& turbo)
{
	if (nextOnWay(*turbo))
		showBarrierState(*turbo);
}

void playTurboStart(const LayerPtr& turbo, Done off)
{
	act(turbo, "Appear");
	later(revs, std::move(off));
}

void playTurboMoveAnimation(const LayerPtr& turbo)
{
	if (Node* boat = turbo->node.get())
		boat->play(moves[heading(*turbo)]);
}

// Step follows step, so each goes at an even speed.
void elementTurboMoveNextPlace(const LayerPtr& turbo, Cell next, Done arrived)
{
	if (Node* boat = turbo->node.get())
	{
		spray(wake, boat->position);
		boat->run(moveTo(cell_seconds, cellPoint(next)));
	}
	later(cell_seconds, std::move(arrived));
}

void playTurboStop(const LayerPtr& turbo, Done stands)
{
	act(turbo, "Clear");
	later(brakes, std::move(stands));
}

void playTurboFinish(const LayerPtr& turbo, Done cheered)
{
	act(turbo, "Cheer");
	if (turbo->node)
		spray(confetti, cellPoint(turbo->cell()));
	later(cheers, std::move(cheered));
}

void flyTurboToGoal(const LayerPtr& turbo, GoalRecord* goal)
{
	if (!goal)
		return removeBarrierNodes(*turbo);
	elementCollectionS(turbo->node.get(), {.from = turbo->cell(), .seconds_before = 0}, *goal);
	turbo->node = nullptr;
}
