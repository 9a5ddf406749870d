#include "board/game.h"
#include "board/new_element.h"
#include "board/refill.h"
#include "board/resolve.h"
#include "picture.h"

#include <gtest/gtest.h>

#include <functional>

namespace
{
// A board of four by four: nothing above it or beside it. New pieces are 2.
pCombat& startSmall(const char* board, const std::function<void(MapRecord&)>& build)
{
	MapRecord level = picture::plainLevel();
	picture::draw(level, board);
	for (const Cell cell : all_cells)
		if (cell.row > 4 || cell.col > 4)
		{
			(*level.pveOninitMatrix)[cell] = pTYPE_NONE;
			level.pBuffData[cell.key()] = {{cell.col > 4 ? pTYPE_WALL : pTYPE_HELL}};
		}
	for (int col = 1; col <= pMaxCol; ++col)
		level.eliminatElements.channelElemets[col] = {2};
	build(level);
	return picture::start(std::move(level));
}

void put(MapRecord& level, int key, int layer)
{
	level.pBuffData[key].push_back({layer});
}
}

TEST(Refill, BringsPiecesWhereTheyBelong)
{
	struct Case
	{
		const char* what;
		const char* before;
		std::function<void(MapRecord&)> build;
		const char* after;
	};
	const auto nothing = [](MapRecord&) {};
	const Case cases[] = {
		{"straight down", "5 3 4 5\n6 4 5 6\n. 5 6 3\n. . 3 4", nothing,
			"2 2 4 5\n2 3 5 6\n5 4 6 3\n6 5 3 4\n"},
		{"past a blocked cell, from the right first", "3 . 4 5\n3 4 5 6\n4 . 6 3\n5 6 3 4",
			[](MapRecord& level) { put(level, 42, pTYPE_WALL); }, "3 . 2 5\n3 4 5 6\n4 4 6 3\n5 6 3 4\n"},
		{"... unless the level says left", "3 . 4 5\n3 . 5 6\n4 5 6 3\n5 6 3 4",
			[](MapRecord& level)
			{
				put(level, 42, pTYPE_WALL);
				level.firstSearch[2] = true;
			},
			"2 . 4 5\n3 3 5 6\n4 5 6 3\n5 6 3 4\n"},
		{"fences shut both ways around the corner", "3 . 4 5\n3 . 5 6\n4 5 6 3\n5 6 3 4",
			[](MapRecord& level)
			{
				put(level, 42, pTYPE_WALL);
				for (const int key : {41, 42, 43})
					put(level, key, pTYPE_FENSE_DOWN);
			},
			"3 . 4 5\n3 . 5 6\n4 5 6 3\n5 6 3 4\n"},
		{"a fence under a piece holds it; the hole fills from the side", "3 4 4 5\n3 4 5 6\n4 . 6 3\n5 6 3 4",
			[](MapRecord& level) { put(level, 32, pTYPE_FENSE_DOWN); },
			"3 4 2 5\n3 4 4 6\n4 5 6 3\n5 6 3 4\n"},
		{"through a portal", "3 4 4 5\n3 . 5 6\n4 . 6 3\n5 6 3 4",
			[](MapRecord& level)
			{
				put(level, 32, pTYPE_WALL);
				level.portals = {{22, 14}}; // what goes in at the foot of column 4 comes out in column 2
			},
			"3 4 4 2\n3 . 5 5\n4 4 6 6\n5 6 3 3\n"},
		{"a spawner inside the column", "3 . 4 5\n3 4 5 6\n4 . 6 3\n5 . 3 4",
			[](MapRecord& level) { level.colMaxRow[2] = 3; }, "3 2 4 5\n3 2 5 6\n4 2 6 3\n5 4 3 4\n"},
		{"pieces fall across cells that hold none", "3 4 4 5\n3 . 5 6\n4 . 6 3\n5 . 3 4",
			[](MapRecord& level) { put(level, 32, pTYPE_NONE); }, "3 2 4 5\n3 . 5 6\n4 2 6 3\n5 4 3 4\n"},
	};
	for (const Case& refill : cases)
	{
		pCombat& board = startSmall(refill.before, refill.build);
		refillModel(board);
		EXPECT_EQ(picture::show(board, 4, 4), refill.after) << refill.what;
	}
}

TEST(Refill, ToysLeaveAtTheirExitAndTheExitFillsAgain)
{
	const auto toys = [](MapRecord& level)
	{
		level.goalMode = PVEPlayModelToy;
		GoalEntry goal;
		goal.num = 3;
		goal.type = pBuffer_TYPE_Toy1;
		goal.pointCols = {4};
		goal.pointouts = {{1, 2}};
		goal.position = {22};
		level.passCondition = {goal};
	};
	pCombat& board = startSmall("3 4 4 5\n3 5 5 6\n4 69 6 3\n5 . 3 4", toys);
	PGameData.playAnimating = true;
	ASSERT_TRUE(eliminateAllCryStalNodeInfos(board));
	EXPECT_EQ(picture::show(board, 4, 4), "3 2 4 5\n3 2 5 6\n4 4 6 3\n5 5 3 4\n");
	EXPECT_EQ(PGameData.pCRecords[0].Index, 1);
	EXPECT_TRUE(picture::settle()) << "the refill ends though the toy never lands";
	EXPECT_EQ(PGameData.PVEScore, 10000);
}

TEST(Refill, AStartToyLiesOnACellThatCanHoldIt)
{
	for (const bool all_blocked : {false, true})
		for (int attempt = 0; attempt < 10; ++attempt)
		{
			MapRecord level = picture::plainLevel();
			level.goalMode = PVEPlayModelToy;
			GoalEntry& goal = level.passCondition.front();
			goal.type = pBuffer_TYPE_Toy1;
			goal.pointCols = {2, 3, 4};
			put(level, 82, pTYPE_Element_Barrier);
			level.tempItemData[83] = {3, first_booster_item + pItemTypeHammer};
			put(level, 84, pTYPE_HELL);
			if (all_blocked)
				put(level, 74, pBuffer_TYPE_IceCube);
			const pCombat& board = picture::start(std::move(level));
			EXPECT_EQ(board.array(7, 4), all_blocked ? pTYPE_NONE : pBuffer_TYPE_Toy1);
			EXPECT_EQ(board.pool.toyCurrentCount, all_blocked ? 0 : 1);
		}
}

TEST(Refill, ALessonsGapsAreFilledWithAnimalsThoughAToyAndAnEggAreDue)
{
	MapRecord level = picture::plainLevel();
	level.goalMode = PVEPlayModelToy;
	level.passCondition.front().type = pBuffer_TYPE_Toy1;
	level.passCondition.front().pointCols = {2};
	pCombat& board = picture::start(std::move(level));
	NewPieces& pool = board.pool;
	pool.toyCurrentCount = 0;
	pool.eggCount = pool.eggRange = pool.eggStep = 1;
	const auto next = [&board] { return getGenerateValue(board, {8, 2}); };

	LessonBoard lesson;
	lesson.newPieces[2] = {1, 0, 2};
	pool.lesson = &lesson;
	const auto isOfThePool = [](int code) { return code >= 3 && code <= 6; };
	EXPECT_EQ(next(), 1);
	EXPECT_PRED1(isOfThePool, next());
	EXPECT_EQ(next(), 2);
	EXPECT_PRED1(isOfThePool, next()) << "the list has run out";
	EXPECT_EQ(pool.eggCount, 1);

	pool.lesson = nullptr;
	next();
	EXPECT_EQ(pool.eggCount, 0) << "the egg has waited";
	EXPECT_EQ(next(), pBuffer_TYPE_Toy1);
}

TEST(Refill, LongFallsAreFastAndNobodyOvertakes)
{
	pCombat& board = startSmall("5 3 4 5\n. 4 5 6\n. 5 6 3\n. 6 3 4", [](MapRecord&) {});
	refillModel(board);
	destroySet pass;
	buildFalls(board, pass);
	ASSERT_EQ(pass.falls.size(), 4u);
	for (const auto& fall : pass.falls)
	{
		EXPECT_DOUBLE_EQ(fall->distance, 3 * 37);
		EXPECT_DOUBLE_EQ(fall->speed, 255);
	}
	EXPECT_EQ(pass.falls[3]->orignRow, 7) << "the third new piece starts three rows above the column";
}
