// Crabs scuttle over a bridge of planks, each with the animal that it matches on its shell. One that bears
// more hits wears an iron rim and their number; near the heart they snap their claws.
#include "board/obstacles/road_monsters.h"
#include "board/level.h"
#include "board_view/obstacles/looks.h"
#include "board_view/places.h"
#include "engine/scene/actions.h"
#include "runtime/ui/layouts.h"

#include <cstdlib>

namespace
{
constexpr int plank_z = 1; // pieces fall through under the bridge
constexpr int heart_z = 2;
constexpr int monster_z = 3;
constexpr int entrance_z = -1;
constexpr Point coin_lower{0, -10};
constexpr Point walking_coin_lower{0, -8};
constexpr Point heart_lower{0, -4};

constexpr float step_seconds = 0.2f;
constexpr double flinch_seconds = 0.7;
constexpr int warning_cells = 5; // from the road's end

constexpr const char* monsters[] = {
	"", "Element45.1", "Element45.2", "Element45.3", "Element45.4", "Element45.5", "Element45.6"};
constexpr const char* glances[] = {"", "up", "down", "left", "right"}; // by `Direction`

const Spray iron_chips{.frames = {"Fx_shard_stone", "Fx_sparkle"}, .count = 5, .gravity = -420};

const RoadSettings* road()
{
	const pCombat* board = PGameData.combat.get();
	return board && board->mapCondition ? board->mapCondition->roadInfo.get() : nullptr;
}

Direction directionOf(Cell from, Cell to)
{
	return getDirection(from.row, from.col, to.row, to.col);
}

// --- The bridge.

// The bend is drawn open to the right and downwards.
float turnOfBend(Direction one, Direction other)
{
	const auto opens = [&](Direction side) { return one == side || other == side; };
	if (opens(direction_down))
		return opens(direction_right) ? 0 : 90;
	return opens(direction_left) ? 180 : 270;
}

void addPlanks(Cell cell, Cell before, Cell next)
{
	const bool upright = before.col == next.col;
	const bool straight = upright || before.row == next.row;
	const NodePtr planks = getLayoutNode("Road_planks", cellPoint(cell));
	showFrame(*planks, "look", straight ? "Planks_straight" : "Planks_bend");
	planks->rotation =
		straight ? (upright ? 90 : 0) : turnOfBend(directionOf(cell, before), directionOf(cell, next));
	boardLayer()->addChild(planks, plank_z);
}

void addEntrance(const RoadSettings& way)
{
	constexpr struct
	{
		double rows, cols;
		float turn;
	} sides[] = {{}, {0.5, 0, 90}, {-0.5, 0, -90}, {0, 0.5, 180}, {0, -0.5, 0}}; // by `EntranceSide`
	const auto& side = sides[static_cast<int>(way.direction)];
	const Cell start = way.cellAt(0);
	const Point place = cellPoint(start.row + side.rows, start.col + side.cols);
	const NodePtr entrance = getLayoutNode("Element41.3", gameViewPointConvertTo(place, *lowerEffects()));
	entrance->child(1)->rotation = side.turn;
	lowerEffects()->addChild(entrance, entrance_z);
	PGameData.roadMonsterEntrance = entrance;
}

// --- The monsters.

bool isCoin(const nodeInfo& monster)
{
	return monster.subType == pType_Barrier_RewardCoin;
}

const char* restAt(int place)
{
	return road() && road()->totalCount - place <= warning_cells ? "Timeline2" : "Timeline1";
}

void showHits(Node& monster, const nodeInfo& piece)
{
	showNumber(monster, piece.RMCount + 1);
	monster.member("armour")->visible = piece.RMCount > 0;
}

void dress(Node& monster, const nodeInfo& piece)
{
	showAnimal(monster, piece);
	showHits(monster, piece);
}

void glance(Node& monster, Direction where)
{
	for (const Direction side : {direction_up, direction_down, direction_left, direction_right})
		monster.member(glances[side])->visible = side == where;
}

// It may have walked on, or fallen, since it was hit.
void recover(const Handle<Node>& node)
{
	for (const int key : road()->roads)
		if (const nodeInfo& monster = PGameData.combat->cells[key]; node && monster.node.get() == node.get())
		{
			showHits(*node, monster);
			if (node->timelinePlaying() != "Roll1")
				playNodeInfoResetAction(PGameData.combat->cells[key]);
		}
}

// Behind the entrance nobody is seen.
ActionPtr stepTo(Node& node, bool coin, int from, int to)
{
	const Cell cell = road()->cellAt(to);
	const auto face = [&node, coin, where = directionOf(road()->cellAt(from), cell)]
	{
		if (!coin)
			glance(node, where);
	};
	return sequence(call(face),
		together(moveTo(step_seconds, cellPoint(cell) + (coin ? walking_coin_lower : Point{})),
			fadeTo(step_seconds, to > 0 ? 1 : 0)));
}

void setOut(Node& node, bool coin, int from, int to)
{
	node.stopActions();
	node.squash = {1, 1}; // it may have waited under the rim
	node.position = cellPoint(road()->cellAt(from)) + (coin ? walking_coin_lower : Point{});
	node.opacity = from > 0 ? 1 : 0;
	node.play("Roll1");
	std::vector<ActionPtr> steps;
	for (int place = from, way = to > from ? 1 : -1; place != to; place += way)
		steps.push_back(stepTo(node, coin, place, place + way));
	node.run(sequenceOf(std::move(steps)));
}

void arrive(Node& node, const nodeInfo& walker, int place)
{
	const PieceLook look = pieceLook(walker);
	node.stopActions();
	node.squash = {1, 1};
	node.position = cellPoint(road()->cellAt(place)) + look.offset;
	node.opacity = place > 0 ? 1 : 0;
	node.play(isCoin(walker) ? look.rest : restAt(place));
}
}

PieceLook roadMonsterPiece(const nodeInfo& piece)
{
	return {.layout = monsters[piece.iconIndex],
		.rest = restAt(road() ? road()->placeOf(piece.cell()) : 0),
		.z = monster_z,
		.dress = dress};
}

PieceLook coinMonsterPiece(const nodeInfo& piece)
{
	return {.layout = "Element41",
		.rest = numbered("Gold", piece.iconIndex),
		.z = monster_z,
		.offset = coin_lower,
		.dress = dress};
}

void showRoad(const RoadSettings& way)
{
	if (!boardLayer() || !lowerEffects())
		return;
	const Cell end = getRowCol(way.endKey);
	for (int place = 1; place <= way.totalCount; ++place)
		addPlanks(
			way.cellAt(place), way.cellAt(place - 1), place < way.totalCount ? way.cellAt(place + 1) : end);
	addEntrance(way);
	const NodePtr heart = getLayoutNode("Element41.1", cellPoint(end) + heart_lower);
	boardLayer()->addChild(heart, heart_z);
	PGameData.heartIcon = heart;
	showRoadEntrance(0);
	showRoadHeart(false);
}

void playRoadMonsterMoveAnimation(const nodeInfo& walker, int from, int to, Done arrived)
{
	if (Node* node = walker.node.get())
		setOut(*node, isCoin(walker), from, to);
	later(std::abs(to - from) * step_seconds,
		[&walker, to, arrived = std::move(arrived)]
		{
			if (Node* node = walker.node.get())
				arrive(*node, walker, to);
			arrived();
		});
}

void showRoadMonsterHit(const nodeInfo& monster, bool falls)
{
	Node* node = monster.node.get();
	if (!node)
		return;
	if (falls || isCoin(monster))
		showHits(*node, monster);
	if (falls)
		return;
	node->play("Gethit");
	spray(iron_chips, cellPoint(monster.cell()));
	later(flinch_seconds, [hit = monster.node] { recover(hit); });
}

void showRoadEntrance(int passing)
{
	if (Node* entrance = PGameData.roadMonsterEntrance.get())
		entrance->play(passing == 0 ? "Timeline1" : passing == 1 ? "Timeline2" : "Timeline3");
}

void showRoadHeart(bool lost)
{
	if (Node* heart = PGameData.heartIcon.get())
		heart->play(lost ? "Timeline2" : "Timeline1");
}
