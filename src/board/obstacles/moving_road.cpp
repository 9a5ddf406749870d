#include "board/obstacles/moving_road.h"

#include "board/attempt.h"
#include "board/layer_kinds.h"
#include "board/level.h"
#include "board/obstacles/block.h"
#include "board/obstacles/locked_door.h"
#include "board/obstacles/road_monsters.h"
#include "board/obstacles/star_war_monster.h"
#include "board/pieces.h"
#include "core/steps.h"

#include <span>

namespace
{
using Part = MovingRoadSettings::Part;

constexpr double ride_takes = 1;

// Ground that is no board, and creatures that are known by their cell.
constexpr LayerKinds bound_to_cell = layersThat(layer_trait::bound_to_cell);

RoadDirection wayBetween(Cell from, Cell to)
{
	if (from.row != to.row)
		return from.row > to.row ? RoadDirection::down : RoadDirection::up;
	return from.col > to.col ? RoadDirection::left : RoadDirection::right;
}

// One step for every cell of these parts, which feed one another in a ring.
std::vector<RoadStep> stepsOf(std::span<const Part> ring, bool is_loop)
{
	std::vector<RoadStep> steps;
	const Part* before = &ring.back();
	for (const Part& part : ring)
	{
		// A part of a single cell lets its piece out where it came in.
		const RoadDirection end = before->wayOutOf(before->cells.size() - 1);
		const RoadDirection out = is_loop && before->cells.size() == 1 ? opposite(end) : end;
		steps.push_back(
			{before->cells.back(), part.cells.front(), RoadStep::Gates{out, part.wayInto(0), is_loop}});
		for (std::size_t place = 1; place < part.cells.size(); ++place)
			steps.push_back({part.cells[place - 1], part.cells[place], {}});
		before = &part;
	}
	return steps;
}

void carry(pCombat& board, const std::vector<RoadStep>& steps)
{
	constexpr LayerKinds not_by_themselves = beside_the_road | riders;
	std::vector<PieceMove> pieces;
	std::vector<std::pair<LayerPtr, Cell>> layers;
	for (const RoadStep& step : steps)
	{
		pieces.push_back({step.from, step.to});
		const pbufferData::List& lying = board.buffData.getBarrierBykey(step.from.key());
		for (auto layer = lying.rbegin(); layer != lying.rend(); ++layer)
			if (!not_by_themselves.has((*layer)->value))
				layers.emplace_back(*layer, step.to);
	}
	for (const auto& [layer, to] : layers)
		board.buffData.exChageBarrier(layer, to.key());
	movePieces(board, pieces);
	playRoadSteps(board, steps);
}

void moveRoads(pCombat& board, const MovingRoadSettings& roads)
{
	for (const Part& road : roads.kinds.front())
		carry(board, stepsOf({&road, 1}, false));
	for (const std::vector<Part>& loop : std::span(roads.kinds).subspan(1))
		if (!loop.empty())
			carry(board, stepsOf(loop, true));
	playRoadGates(board);
}

// `ring`: the cells that go round together with these.
Part readPart(const Field& field, bool may_bend, CellSet& ring)
{
	Part part;
	if (!may_bend || field["direction"].given())
		part.direction = static_cast<RoadDirection>(field["direction"].oneOf({1, -1, 2, -2}));
	for (const int key : field["cells"].cellKeys())
	{
		const Cell cell = getRowCol(key);
		if (ring.has(cell))
			field["cells"].refuse("the road comes twice to " + std::to_string(key));
		ring.add(cell);
		part.cells.push_back(cell);
	}
	if (part.cells.size() < (part.direction ? 1u : 2u))
		field["cells"].refuse("too few for a road");
	for (std::size_t place = 1; place < part.cells.size(); ++place)
		if (cellAfter(part.cells[place - 1], part.wayInto(place)) != part.cells[place])
			field["cells"].refuse("the road does not lead to " + std::to_string(part.cells[place].key()));
	return part;
}

void addLineOfLocks(CellSet& cells, Cell door, int direction)
{
	constexpr RoadDirection ways[] = {
		RoadDirection::left, RoadDirection::right, RoadDirection::up, RoadDirection::down};
	for (Cell cell = door; cell.isOnBoard(); cell = cellAfter(cell, ways[direction - 1]))
		cells.add(cell);
}

CellSet cellsThatStay(const MapRecord& level)
{
	CellSet cells;
	for (const auto& [key, layers] : level.pBuffData)
		for (const StartLayer& layer : layers)
		{
			if (bound_to_cell.has(layer.type))
				cells.add(getRowCol(key));
			if (layer.type == pTYPE_Locked_Door && layer.info.of<LockedDoor>().direction)
				addLineOfLocks(cells, getRowCol(key), layer.info.of<LockedDoor>().direction);
		}
	if (level.monsterInfo)
		for (const auto& [key, monster] : level.monsterInfo->monsters)
			for (const Cell cell : blockAt(getRowCol(key)))
				cells.add(cell);
	if (level.roadInfo)
		for (const int key : level.roadInfo->roads)
			cells.add(getRowCol(key));
	return cells;
}
}

Cell cellAfter(Cell cell, RoadDirection way)
{
	switch (way)
	{
	case RoadDirection::down:
		return cell.below();
	case RoadDirection::up:
		return cell.above();
	case RoadDirection::left:
		return cell.left();
	case RoadDirection::right:
		break;
	}
	return cell.right();
}

RoadDirection Part::wayInto(std::size_t place) const
{
	return wayOutOf(place == 0 ? 0 : place - 1);
}

RoadDirection Part::wayOutOf(std::size_t place) const
{
	if (direction)
		return *direction;
	const std::size_t from = std::min(place, cells.size() - 2);
	return wayBetween(cells[from], cells[from + 1]);
}

void processMovingRoad(pCombat& board, NextPhase next)
{
	bool& moved = board.mechanics.of<MovingRoads>().movingRoadFlag;
	const auto close = [&board, &moved, next = std::move(next)]
	{
		resolveRunsAndHolesOr(board,
			[&]
			{
				moved = false;
				next();
			});
	};
	if (moved || board.attempt.PassCondition || board.usingItemEliminate)
		return close();
	moved = true;
	moveRoads(board, *board.mapCondition->MovingRoad);
	after(ride_takes, attemptLifetime(), close);
}

MovingRoadSettings readMovingRoads(const Field& field)
{
	MovingRoadSettings roads;
	for (const Field& kind : field.list())
	{
		const bool each_alone = roads.kinds.empty();
		std::vector<Part>& parts = roads.kinds.emplace_back();
		CellSet ring;
		for (const Field& part : kind.list())
		{
			if (each_alone)
				ring = {};
			parts.push_back(readPart(part, each_alone, ring));
		}
	}
	return roads;
}

void checkMovingRoads(const Field& field, const MapRecord& level)
{
	if (!level.MovingRoad)
		return;
	const CellSet staying = cellsThatStay(level);
	for (const std::vector<Part>& kind : level.MovingRoad->kinds)
		for (const Part& part : kind)
			for (const Cell cell : part.cells)
				if (staying.has(cell))
					field.refuse("what lies on " + std::to_string(cell.key()) + " cannot ride a road");
}
