#include "board/passages.h"
#include "board/resolve.h"
#include "board/runs.h"
#include "board/swap.h"
#include "core/chance.h"
#include "picture.h"

#include <gtest/gtest.h>

namespace
{
constexpr int games_each = 10;
int standstills = 0;

void noticeStandstill(const std::string& line)
{
	if (line.find("standstill") != std::string::npos)
		++standstills;
	EXPECT_FALSE(line.starts_with(not_found_prefix)) << line;
}

// Boards that differ in what is hard about them.
std::vector<std::pair<const char*, MapRecord>> playgrounds()
{
	std::vector<std::pair<const char*, MapRecord>> levels;
	const auto add = [&](const char* name, const std::function<void(MapRecord&)>& build)
	{
		MapRecord level = picture::plainLevel();
		level.gateStep = 25;
		level.passCondition[0].num = 60;
		level.passCondition[0].type = 3;
		build(level);
		levels.emplace_back(name, std::move(level));
	};
	add("open", [](MapRecord&) {});
	add("ice, barriers, covers, reclaim",
		[](MapRecord& level)
		{
			for (const int key : {33, 34, 35, 36})
				level.pBuffData[key] = {{pBuffer_TYPE_IceCube}, {pBuffer_TYPE_IceCube}};
			for (const int key : {51, 58})
				level.pBuffData[key] = {{pTYPE_Element_Barrier}};
			for (const int key : {12, 15, 64, 65})
				level.pBuffData[key] = {{pBuffer_TYPE_Freeze}};
			for (const int key : {21, 28})
				level.pBuffData[key] = {{pTYPE_Element_Reclaim}, {pTYPE_Element_Reclaim}};
		});
	add("walls, holes, fences, cut-off cells",
		[](MapRecord& level)
		{
			for (const int key : {44, 45})
				level.pBuffData[key] = {{pTYPE_WALL}};
			level.pBuffData[62] = {{pTYPE_HOLL}};
			for (const int key : {81, 71, 88})
				level.pBuffData[key] = {{pTYPE_HELL}};
			for (const int key : {53, 54, 55, 56})
				level.pBuffData[key] = {{pTYPE_Element_Barrier_DOWN}};
			level.pBuffData[35] = {{pTYPE_FENSE_Left}};
			level.firstSearch[4] = true;
		});
	add("portals and a spawner inside",
		[](MapRecord& level)
		{
			level.pBuffData[42] = {{pTYPE_WALL}};
			level.portals = {{32, 57}}; // row 3 of column 2 is fed from row 5 of column 7
			level.colMaxRow[5] = 4;
		});
	add("toys",
		[](MapRecord& level)
		{
			level.goalMode = PVEPlayModelToy;
			GoalEntry toys;
			toys.num = 4;
			toys.type = pBuffer_TYPE_Toy1;
			toys.toyStep = 3;
			toys.pointCols = {3, 6};
			toys.pointouts = {{1, 3}, {1, 6}};
			level.passCondition = {toys};
		});
	add("planned firing", [](MapRecord& level) { level.caculateType = ElimCalculateType1; });
	constexpr int end_of_first_chapter = 1020; // the whole river is played in levels_test.cpp
	for (int id = MIN_MAPID; id <= end_of_first_chapter; ++id)
		if (const MapRecord* level = MapCondition(id))
			levels.emplace_back("a level of the game", *level);
	return levels;
}

struct Game
{
	std::string story; // the board after each move, and how it ended
	int moves = 0;
};

void checkBoard(pCombat& board, const std::string& where)
{
	ASSERT_FALSE(hasRun(board)) << where << "\n" << picture::show(board);
	for (const Cell cell : all_cells)
	{
		const int code = board.array[cell];
		const int colour = colourOf(code);
		const bool known = code == 0 || CheckIsToy(code) || CheckIsSuperUse(code) ||
			(code < TYPE_ELEMINATE_5 && colour >= 1 && colour <= pNormalMax_ICON);
		ASSERT_TRUE(known) << where << ": " << code << " at " << cell.key();
		ASSERT_EQ(board.cells[cell].iconIndex, code)
			<< where << ": the player sees something else at " << cell.key();
	}
	ASSERT_FALSE(eliminateAllCryStalNodeInfos(board)) << where << ": a hole could have been filled";
}

Game playAtRandom(const MapRecord& level, int seed, const std::string& where)
{
	Game game;
	seedChance(seed);
	pCombat& board = picture::start(level);
	for (int tries = 0; tries < 4000 && !PGameData.gameEnd; ++tries)
	{
		const Cell from{randomUpTo(pMaxRow), randomUpTo(pMaxCol)};
		const Cell to = randomUpTo(2) == 1 ? from.above() : from.right();
		if (!to.isOnBoard() || !areNeighbours(board, from, to) || checkShellMove(board, from, to) ||
			!board.array[from] || !board.array[to])
			continue;
		const bool is_move = exchangePieces(board, from, to);
		if (!picture::runUntil([] { return !PGameData.fingerMoving; }) || !picture::settle())
		{
			ADD_FAILURE() << where << ": the game froze\n" << picture::show(board);
			return game;
		}
		if (!is_move)
			continue;
		++game.moves;
		game.story += picture::show(board) + "\n";
		if (!PGameData.gameEnd)
			checkBoard(board, where);
		if (testing::Test::HasFatalFailure())
			return game;
	}
	game.story += (PGameData.won ? "won " : "lost ") + std::to_string(PGameData.PVEScore);
	return game;
}
}

TEST(Play, ThousandsOfMovesNeverFreezeOrLeaveARun)
{
	setLogListener(noticeStandstill);
	setDebugLines(true);
	standstills = 0;
	int moves = 0;
	for (const auto& [name, level] : playgrounds())
		for (int seed = 1; seed <= games_each; ++seed)
		{
			const Game game = playAtRandom(level, seed,
				std::string(name) + " " + std::to_string(level.id) + ", seed " + std::to_string(seed));
			moves += game.moves;
			if (HasFailure())
				return;
		}
	setDebugLines(false);
	setLogListener(nullptr);
	EXPECT_EQ(standstills, 0);
	EXPECT_GT(moves, 3000);
}

TEST(Play, TheSameSeedPlaysTheSameGame)
{
	for (const auto& [name, level] : playgrounds())
		EXPECT_EQ(playAtRandom(level, 7, name).story, playAtRandom(level, 7, name).story) << name;
}
