#include "board/obstacles/road_monsters.h"

#include "../picture.h"
#include "board/effects.h"
#include "board/obstacles/road_boss.h"
#include "board/resolve.h"
#include "board/runs.h"
#include "board/swap.h"
#include "core/assets.h"
#include "core/chance.h"
#include "players/hint_player.h"

#include <gtest/gtest.h>

#include <fstream>

namespace
{
constexpr int weekend = 10002;
constexpr int tough = 50; // hits that no cascade deals

RoadMonsters& roadState(pCombat& board)
{
	return board.mechanics.of<RoadMonsters>();
}

int queueLength(pCombat& board)
{
	return static_cast<int>(roadState(board).elementRoadMonsters.size());
}

int coins()
{
	return getTopTargetItem(pType_Barrier_CNFill)->Index;
}

// The monster road on a random board, or on the given pieces, as soon as its first boss is there.
pCombat& startRoad(const std::function<void(RoadSettings&)>& change, const std::string& pieces = "")
{
	seedChance(1);
	MapRecord level = readLevelFile(assetFile("levels/10002.json"), weekend);
	RoadSettings road = *level.roadInfo;
	road.RMCountLevel.assign(highest_road_boss, {tough});
	road.monster.assign(highest_road_boss, {.blood = 99, .cd = 99, .count = 1});
	change(road);
	level.roadInfo = std::make_shared<const RoadSettings>(road);
	level.id = picture::test_level;
	level.passCondition[0].num = 1000;
	if (!pieces.empty())
		picture::draw(level, pieces);
	pCombat& board = picture::start(std::move(level));
	picture::runUntil([] { return PGameData.SWMonster.has_value(); });
	return board;
}

// A move that clears one cell, far from the road unless another is named.
void moveAt(pCombat& board, Cell cell = {8, 8})
{
	clearClaims(board);
	getOneElements(board, cell);
	changeElementToElim(board);
	picture::runUntil([] { return !PGameData.playAnimating || PGameData.isGameLose; });
}

void hammer(pCombat& board, Cell cell)
{
	clearClaims(board);
	board.usingItemEliminate = true;
	getOneElements(board, cell, StruckBy::hammer);
	enterEliminateAction(board);
	picture::settle();
}

void expectWholeQueue(pCombat& board)
{
	const RoadSettings& road = *board.mapCondition->roadInfo;
	for (int place = 1; place <= road.totalCount; ++place)
	{
		const Cell cell = road.cellAt(place);
		EXPECT_EQ(board.array[cell] != 0, place <= queueLength(board)) << "place " << place;
		EXPECT_EQ(board.cells[cell].subType != 0, place <= queueLength(board)) << "place " << place;
	}
	for (const Cell cell : all_cells)
	{
		EXPECT_EQ(board.cells[cell].iconIndex, board.array[cell]) << cell.key();
		EXPECT_TRUE(road.placeOf(cell) || !board.cells[cell].subType) << cell.key();
	}
}
}

TEST(Road, TheQueueFillsUpGrowsAndStepsBack)
{
	pCombat& board = startRoad([](RoadSettings&) {});
	moveAt(board);
	EXPECT_EQ(queueLength(board), 6);
	moveAt(board);
	moveAt(board);
	EXPECT_EQ(queueLength(board), 8);
	hammer(board, {8, 8});
	EXPECT_EQ(queueLength(board), 8) << "a booster lets nobody in";
	hammer(board, {7, 4});
	EXPECT_EQ(queueLength(board), 7) << "the hammer fells the toughest";

	board.cells(6, 4).RMCount = 1;
	moveAt(board, {6, 4});
	EXPECT_EQ(queueLength(board), 8) << "it took the blow";
	moveAt(board, {6, 5});
	EXPECT_EQ(queueLength(board), 7) << "and fell one cell further";
	EXPECT_EQ(coins(), 2);
	EXPECT_EQ(PGameData.SWMonster->blood, 97);
	expectWholeQueue(board);
}

TEST(Road, EveryFiredPieceStrikesButAMonsterFallsOnce)
{
	for (const int bears : {tough, 1, 0})
	{
		pCombat& board = startRoad([](RoadSettings&) {});
		board.cells(7, 4).RMCount = bears;
		for (const Cell cell : {Cell{7, 1}, Cell{7, 8}})
			board.array[cell] = board.cells[cell].iconIndex = TYPE_ELEMINATE_4_ROW + 1;
		clearClaims(board);
		getOneElements(board, {7, 1});
		changeElementToElim(board);
		EXPECT_EQ(board.cells(7, 4).RMCount, std::max(bears - 2, 0));
		EXPECT_EQ(coins(), bears == tough ? 0 : 1) << bears;
		picture::settle();
		expectWholeQueue(board);
	}
}

TEST(Road, NoMonsterFallsIntoAHoleBelowIt)
{
	pCombat& board = startRoad([](RoadSettings&) {});
	hammer(board, {5, 4});
	EXPECT_EQ(queueLength(board), 4);
	EXPECT_NE(board.array(5, 4), 0);
	expectWholeQueue(board);
}

TEST(Road, TheTaughtSwipeFellsTheBossAndSixFreeMovesFollow)
{
	pCombat& board = startRoad(
		[](RoadSettings& road)
		{
			road.RMCountLevel[0] = {0, tough};
			road.monster[0].blood = 1;
		},
		"4 4 5 4 6 3 4 6\n6 5 4 4 5 5 4 2\n4 2 6 2 5 . 6 2\n3 3 5 2 2 . 3 4\n"
		"4 2 2 4 3 . 4 4\n3 . . . . . 3 6\n6 . 4 3 2 2 4 2\n5 . 2 6 5 5 6 4");
	ASSERT_TRUE(exchangePieces(board, {4, 3}, {4, 4}));
	ASSERT_TRUE(picture::runUntil([&] { return roadState(board).addCoinFlag; }));
	EXPECT_EQ(coins(), 1);
	EXPECT_FALSE(PGameData.SWMonster);
	picture::settle();
	EXPECT_EQ(board.coinStep, 6);
	EXPECT_EQ(board.cells(8, 4).subType, pType_Barrier_RewardCoin);

	const int before = coins();
	hammer(board, {8, 4});
	EXPECT_GT(coins(), before);
	for (int move = 0; move < 6; ++move)
		moveAt(board);
	EXPECT_EQ(board.step, 1);
	EXPECT_EQ(queueLength(board), 7);
	EXPECT_EQ(board.cells(8, 4).subType, pType_Barrier_CNFill);
	ASSERT_TRUE(PGameData.SWMonster);
	EXPECT_EQ(PGameData.SWMonster->level, 2);
	expectWholeQueue(board);
}

TEST(Road, AReviveKeepsTheHalfNearTheHeart)
{
	pCombat& board = startRoad([](RoadSettings& road) { road.initCount = road.totalCount - 1; });
	moveAt(board);
	ASSERT_TRUE(PGameData.isGameLose);
	forgetAllSteps(); // nobody is there to be asked
	const int head = board.cells(1, 4).RMCount = 7;
	bool goes_on = false;
	ReliveOnce(board, [&] { goes_on = true; });
	ASSERT_TRUE(picture::runUntil([&] { return goes_on; }));
	EXPECT_FALSE(PGameData.isGameLose);
	EXPECT_EQ(queueLength(board), 8);
	EXPECT_EQ(board.cells(3, 6).RMCount, head);
	EXPECT_EQ(coins(), 20);
	expectWholeQueue(board);
}

TEST(Road, EachAttackLeavesItsMarkAndEndsAlsoWithMoreShotsThanAnimals)
{
	const struct
	{
		RoadAttack attack;
		LayerKinds layers;
		int code; // -1: the animal stays
	} cases[] = {
		{RoadAttack::iceCube, {pBuffer_TYPE_IceCube}, pTYPE_NONE},
		{RoadAttack::freeze, {pBuffer_TYPE_Freeze}, -1},
		{RoadAttack::poison, {pTYPE_Element_Poison}, pTYPE_NONE},
		{RoadAttack::crystal, {}, pTYPE_Element_Crystal},
		{RoadAttack::jumper, {pTYPE_JUMP_MONSTER2}, -1},
		{RoadAttack::fence, {pTYPE_Element_Barrier_DOWN, pTYPE_Element_Barrie_Left}, -1},
		{RoadAttack::swallow, {}, pTYPE_NONE},
	};
	for (const auto& c : cases)
	{
		SCOPED_TRACE(static_cast<int>(c.attack));
		pCombat& board = startRoad([&](RoadSettings& road) { road.monster[0] = {9, 3, 60, c.attack}; });
		board.cells(8, 8).eggFlag = 1;
		const Grid<int> before = board.array;
		int ends = 0;
		for (board.step = 2; board.step <= 3; ++board.step)
		{
			attackIfDue(board, [&] { ++ends; });
			EXPECT_EQ(ends, 1) << "at once after two moves, later after three";
		}
		picture::runUntil([&] { return ends > 2; });
		EXPECT_EQ(ends, 2);
		for (const Cell cell : all_cells)
		{
			const bool spared =
				cell == Cell{8, 8} || !before[cell] || board.buffData.has(cell, pType_Barrier_CNFill);
			EXPECT_EQ(board.array[cell], spared || c.code < 0 ? before[cell] : c.code) << cell.key();
			EXPECT_EQ(board.buffData.has(cell, c.layers), !spared && c.layers.meets(c.layers)) << cell.key();
		}
		if (c.attack != RoadAttack::fence)
			continue;
		EXPECT_EQ(board.buffData.getBarrierBykey(11).at(0)->value, pTYPE_Element_Barrie_Left);
		EXPECT_EQ(board.buffData.getBarrierBykey(31).at(0)->value, pTYPE_Element_Barrier_DOWN);
		EXPECT_EQ(board.buffData.getBarrierBykey(31).at(0)->eliminateNum, 2);
	}
}

TEST(Road, RandomGamesKeepTheQueueWhole)
{
	useShippedLevels();
	for (int seed = 1; seed <= 12; ++seed)
	{
		HintPlayer player(weekend, seed, Taste::anyHint);
		for (player.move(); player.isPlaying() && !HasFailure(); player.move())
			expectWholeQueue(*PGameData.combat);
		EXPECT_FALSE(player.isStuck()) << seed;
	}
}

TEST(Road, UnfitRoadsAreRefused)
{
	std::stringstream file;
	file << std::ifstream(assetFile("levels/10002.json")).rdbuf();
	const std::pair<std::string, std::string> slips[] = {
		{"\"totalCount\": 16", "\"totalCount\": 14"},
		{"\"initCount\": 4", "\"initCount\": 16"},
		{"64, 65, 66", "64, 55, 66"},
		{"\"startKey\": 94", "\"startKey\": 83"},
		{"\"endKey\": 15", "\"endKey\": 8"},
		{"[[0], ", "["},
		{"[[0], ", "[[], "},
		{"\"roadInfo\"", "\"portals\": [{\"outPoint\": [64], \"inPoint\": [11]}], \"roadInfo\""},
	};
	for (const auto& [right, wrong] : slips)
	{
		std::string text = file.str();
		EXPECT_THROW(readLevel(text.replace(text.find(right), right.size(), wrong), weekend), LevelError)
			<< wrong;
	}
}
