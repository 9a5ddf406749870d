#include "board/obstacles/road_monsters.h"

#include "board/attempt.h"
#include "board/colours.h"
#include "board/game.h"
#include "board/level.h"
#include "board/moves.h"
#include "board/obstacles/after_all.h"
#include "board/obstacles/boss.h"
#include "board/obstacles/road_boss.h"
#include "board/obstacles/targets.h"
#include "board/reshuffle.h"
#include "core/steps.h"

#include <algorithm>
#include <cstdlib>

namespace
{
constexpr int shortest_road = 12;
constexpr int queue_over_level = 5; // the queue is at least the boss's level and so many more
constexpr int first_coin_colour = 1;
constexpr double offer_after = 0.8; // the heart breaks first
constexpr int revive_coins = 20;
constexpr BoardPlace revive_coins_from{5, 5};
constexpr const char* coin_frame = "Demand_55";

// --- The level's file.

bool touch(int one_key, int other_key)
{
	const Cell one = getRowCol(one_key), other = getRowCol(other_key);
	return std::abs(one.row - other.row) + std::abs(one.col - other.col) == 1;
}

void checkWay(const Field& field, const RoadSettings& road)
{
	const Cell start = getRowCol(road.startKey);
	if (start.isOnBoard() || start.row == 0)
		field["startKey"].refuse("the road starts above the board or beside it");
	std::set<int> seen{road.startKey, road.endKey};
	int before = road.startKey;
	for (const int key : road.roads)
		if (!touch(std::exchange(before, key), key) || !seen.insert(key).second)
			field["roads"].refuse("the road breaks off or crosses itself at " + std::to_string(key));
	if (!touch(before, road.endKey))
		field["endKey"].refuse("the heart lies beside the road's last cell");
}

std::vector<Field> forEachBoss(const Field& field)
{
	if (field.list().size() != highest_road_boss)
		field.refuse("expected one entry for each of the five bosses");
	return field.list();
}

// --- The queue.

const RoadSettings& roadOf(const pCombat& board)
{
	return *board.mapCondition->roadInfo;
}

RoadMonsters& stateOf(pCombat& board)
{
	return board.mechanics.of<RoadMonsters>();
}

int queueLength(pCombat& board)
{
	return static_cast<int>(stateOf(board).elementRoadMonsters.size());
}

void queueUpTo(pCombat& board, int length)
{
	std::vector<Cell>& queue = stateOf(board).elementRoadMonsters;
	queue.clear();
	for (int place = 1; place <= length; ++place)
		queue.push_back(roadOf(board).cellAt(place));
}

void dropFallen(pCombat& board)
{
	std::erase_if(stateOf(board).elementRoadMonsters, [&](Cell cell) { return !board.array[cell]; });
}

void putMonster(pCombat& board, Cell cell, int kind, int colour, int hits)
{
	board.array[cell] = colour;
	board.cells[cell].subType = kind;
	board.cells[cell].RMCount = hits;
	showPiece(board, board.cells[cell]);
}

void earnCoins(pCombat& board, int count, BoardPlace from)
{
	if (board.attempt.SWMonster) // they cost the boss no blood: the count at which it falls moves on
		board.attempt.SWMonster->coinCount += count;
	GoalRecord* goal = nullptr;
	for (int coin = 0; coin < count; ++coin)
		goal = pveRecorElementZ(pType_Barrier_CNFill).record;
	if (goal)
		collectSWMonster(count, *goal, from, coin_frame);
}

// --- Walks.

struct Walk
{
	Cell walker; // whose record holds it meanwhile
	int from = 0;
	int to = 0;
};

void walkTogether(pCombat& board, const std::vector<Walk>& walks, Done done)
{
	if (walks.empty())
		return done();
	const Done arrived = afterAll(walks.size(), std::move(done));
	for (const Walk& walk : walks)
		playRoadMonsterMoveAnimation(board.cells[walk.walker], walk.from, walk.to, arrived);
}

void passEntrance(pCombat& board, int passing, const std::vector<Walk>& walks, Done done)
{
	showRoadEntrance(passing);
	walkTogether(board, walks,
		[done = std::move(done)]
		{
			showRoadEntrance(0);
			done();
		});
}

// The whole queue has come so many places forward, the last ones from behind the entrance.
void walkForward(pCombat& board, int places, Done done)
{
	std::vector<Walk> walks;
	for (int place = 1; place <= queueLength(board); ++place)
		walks.push_back({roadOf(board).cellAt(place), place - places, place});
	passEntrance(board, places, walks, std::move(done));
}

// The queue stands on the road anew, after so many free places. Gives the walks of those who have moved.
std::vector<Walk> lineUp(pCombat& board, int free_places)
{
	const RoadSettings& road = roadOf(board);
	std::vector<PieceMove> moves;
	std::vector<Walk> walks;
	int place = free_places;
	for (const Cell cell : stateOf(board).elementRoadMonsters)
		if (const Cell to = road.cellAt(++place); to != cell)
		{
			moves.push_back({cell, to});
			walks.push_back({to, road.placeOf(cell), place});
		}
	movePieces(board, moves);
	queueUpTo(board, place);
	return walks;
}

void walkOut(pCombat& board, Done done)
{
	dropFallen(board);
	std::vector<Walk> walks;
	for (const Cell cell : stateOf(board).elementRoadMonsters)
		walks.push_back({cell, roadOf(board).placeOf(cell), 0});
	passEntrance(board, queueLength(board), walks,
		[&board, done = std::move(done)]
		{
			for (const Cell cell : std::exchange(stateOf(board).elementRoadMonsters, {}))
				wipePiece(board, cell);
			done();
		});
}

// --- Who comes in.

int drawHits(pCombat& board)
{
	const RoadMonsters& state = stateOf(board);
	if (state.addCoinFlag && state.RoadMonsterLevel == highest_road_boss)
		return 0;
	std::vector<int> hits = roadOf(board).RMCountLevel[state.RoadMonsterLevel - 1];
	return *drawOut(hits);
}

// Coin monsters that come in together bring no run along.
int drawCoinColour(const pCombat& board, int place)
{
	if (place == 1)
		return first_coin_colour;
	const int before = board.array[roadOf(board).cellAt(place - 1)];
	std::vector<int> colours = board.pool.randomElimimateSets;
	colours.resize(std::min<std::size_t>(colours.size(), board.pool.randomNum));
	std::erase(colours, before);
	return drawOut(colours).value_or(before);
}

void afterMarch(pCombat& board, const Done& end);

// As many as the queue lacks of `least`; one when it lacks none.
void letIn(pCombat& board, int least, const Done& end)
{
	RoadMonsters& state = stateOf(board);
	state.elementRoadMonstersFlag = true;
	const int lacking = least - queueLength(board);
	const int count = std::max(lacking, 1);
	lineUp(board, count);
	const int kind = state.addCoinFlag ? pType_Barrier_RewardCoin : pType_Barrier_CNFill;
	for (int place = 1; place <= count; ++place)
	{
		const int colour =
			state.addCoinFlag && lacking > 0 ? drawCoinColour(board, place) : drawFromPool(board);
		putMonster(board, roadOf(board).cellAt(place), kind, colour, drawHits(board));
	}
	walkForward(board, count, [&board, end] { afterMarch(board, end); });
}

void enter(pCombat& board, const Done& end)
{
	RoadMonsters& state = stateOf(board);
	if (!state.addCoinFlag)
		state.minCount = state.RoadMonsterLevel + queue_over_level;
	letIn(board, state.minCount, end);
}

// --- The turn.

void beginCoinPhase(pCombat& board, const Done& end)
{
	stateOf(board).addCoinFlag = true;
	walkOut(board, [&board, end] { letIn(board, stateOf(board).RoadMonsterLevel + queue_over_level, end); });
}

void endCoinPhase(pCombat& board, const Done& end)
{
	stateOf(board).addCoinFlag = false;
	createBigRoadMonster(board);
	walkOut(board, [&board, end] { enter(board, end); });
}

void loseHeart(pCombat& board, const Done& end)
{
	board.attempt.isGameLose = true;
	showRoadHeart(true);
	after(offer_after, attemptLifetime(),
		[&board, end] { showReliveTip([&board, end] { ReliveOnce(board, end); }); });
}

void afterMarch(pCombat& board, const Done& end)
{
	if (queueLength(board) == roadOf(board).totalCount)
		loseHeart(board, end);
	else if (!board.attempt.SWMonster)
		end();
	else if (board.attempt.SWMonster->blood > 0)
		attackIfDue(board, end);
	else
		defeatRoadBoss(board, [&board, end] { beginCoinPhase(board, end); });
}

bool someoneEnters(pCombat& board, bool some_fell)
{
	const RoadMonsters& state = stateOf(board);
	const int length = queueLength(board);
	if (length >= roadOf(board).totalCount)
		return false;
	if (some_fell || board.usingItemEliminate)
		return length < state.minCount;
	return !state.elementRoadMonstersFlag;
}

void march(pCombat& board, const Done& end)
{
	const int before = queueLength(board);
	dropFallen(board);
	const bool enters = before == 0 || someoneEnters(board, queueLength(board) < before);
	walkTogether(board, lineUp(board, 0),
		[&board, enters, end] { enters ? enter(board, end) : afterMarch(board, end); });
}
}

Cell RoadSettings::cellAt(int place) const
{
	const Cell start = getRowCol(startKey);
	return place >= 1 ? getRowCol(roads[place - 1]) : Cell{start.row - place, start.col};
}

int RoadSettings::placeOf(Cell cell) const
{
	const auto found = std::ranges::find(roads, cell.key());
	return found == roads.end() ? 0 : static_cast<int>(found - roads.begin()) + 1;
}

RoadSettings readRoad(const Field& field)
{
	RoadSettings road;
	road.roads = field["roads"].cellKeys();
	road.totalCount = field["totalCount"].atLeast(shortest_road);
	if (road.totalCount != static_cast<int>(road.roads.size()) || road.totalCount % 2 != 0)
		field["totalCount"].refuse("expected the number of the road's cells, an even one");
	road.initCount = field["initCount"].between(1, road.totalCount - 1);
	road.minCount = field["minCount"].between(0, road.totalCount - 1);
	road.startKey = field["startKey"].between(0, 99);
	road.endKey = field["endKey"].between(0, 99);
	road.direction = static_cast<EntranceSide>(field["direction"].between(1, 4));
	checkWay(field, road);
	for (const Field& level : forEachBoss(field["RMCountLevel"]))
	{
		if (level.isEmpty())
			level.refuse("expected the hits that a monster may bear");
		road.RMCountLevel.emplace_back();
		for (const Field& hits : level.list())
			road.RMCountLevel.back().push_back(hits.atLeast(0));
	}
	for (const Field& boss : forEachBoss(field["monster"]))
		road.monster.push_back({boss["blood"].atLeast(1), boss["cd"].atLeast(1), boss["count"].atLeast(1),
			static_cast<RoadAttack>(boss["type"].between(1, 7))});
	return road;
}

void checkRoadAvoidsPortals(const Field& field, const MapRecord& level)
{
	for (const Portal& portal : level.portals)
		for (const int key : {portal.inPoint, portal.outPoint})
			if (level.roadInfo->placeOf(getRowCol(key)))
				field.refuse("a portal lies on the road at " + std::to_string(key));
}

void initRoadMonster(pCombat& board, const MapRecord& level)
{
	const RoadSettings& road = *level.roadInfo;
	showRoad(road);
	if (const Cell heart = getRowCol(road.endKey); heart.isOnBoard())
		wipePiece(board, heart); // a lesson's board has an animal there
	for (int place = 1; place <= road.totalCount; ++place)
	{
		const Cell cell = road.cellAt(place);
		const int code = board.array[cell];
		wipePiece(board, cell);
		if (place <= road.initCount)
			putMonster(board, cell, pType_Barrier_CNFill,
				code >= 1 && code <= pNormalMax_ICON ? code : drawFromPool(board), road.RMCountLevel[0][0]);
	}
	queueUpTo(board, road.initCount);
	stateOf(board).minCount = road.minCount;

	FindOne(board);
	if (board.InteliGroup.empty() && !resetArray(board, nullptr, nullptr))
		PgameEnd(false);
	createBigRoadMonster(board);
}

void walkRoadMonstersIn(pCombat& board)
{
	if (board.mapCondition && board.mapCondition->roadInfo)
		walkForward(board, queueLength(board), [] {});
}

bool hitRoadMonster(pCombat& board, const subSet& match, CellEntry& entry)
{
	const Cell cell = entry.cell();
	nodeInfo& monster = board.cells[cell];
	if (!board.array[cell])
		return false;
	const bool falls = match.byHammer || monster.RMCount == 0;
	monster.RMCount = falls ? 0 : monster.RMCount - 1;
	showRoadMonsterHit(monster, falls);
	if (!falls)
		return false;

	if (board.attempt.SWMonster && board.attempt.SWMonster->blood > 0)
		decreaseSWMBloodDirect(board, cell);
	if (monster.subType == pType_Barrier_RewardCoin)
		earnCoins(board, 1, {static_cast<double>(cell.row), static_cast<double>(cell.col)});
	entry = {cell.row, cell.col, colourOf(board.array[cell]), PVEANIMATE_ELIMINATE};
	return true;
}

void processRoadMonster(pCombat& board, NextPhase next)
{
	const Done end = [&board, next = std::move(next)]
	{
		resolveRunsAndHolesOr(board,
			[&]
			{
				stateOf(board).elementRoadMonstersFlag = false;
				next();
			});
	};
	if (stateOf(board).addCoinFlag && board.coinStep == 0)
		endCoinPhase(board, end);
	else
		march(board, end);
}

void ReliveOnce(pCombat& board, Done done)
{
	board.attempt.isGameLose = false;
	showRoadHeart(false);
	const int half = queueLength(board) / 2;
	std::vector<Walk> walks;
	for (int place = 1; place <= queueLength(board); ++place)
		walks.push_back({roadOf(board).cellAt(place), place, place - half});
	passEntrance(board, half, walks,
		[&board, half, done = std::move(done)]
		{
			for (int place = 1; place <= half; ++place)
				wipePiece(board, roadOf(board).cellAt(place));
			dropFallen(board);
			lineUp(board, 0); // their pictures stand there already
			earnCoins(board, revive_coins, revive_coins_from);
			done();
		});
}
