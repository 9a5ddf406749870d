#include "board/damage.h"
#include "board/effects.h"
#include "board/resolve.h"
#include "board/runs.h"
#include "picture.h"

#include <gtest/gtest.h>

#include <functional>

namespace
{
void put(MapRecord& level, int key, int layer, int times = 1)
{
	while (times-- > 0)
		level.pBuffData[key].push_back({layer});
}

GoalEntry goalOf(int type)
{
	GoalEntry goal;
	goal.type = type;
	goal.num = 1000;
	return goal;
}

// Hits that a layer can still take; 0 when it is gone.
int hitsLeft(const pCombat& board, int key, int code)
{
	const LayerPtr layer = board.buffData.getIsExist(key, code);
	return !layer ? 0 : layer->eliminateNum ? layer->eliminateNum - layer->eliminateIndex : 1;
}
}

TEST(Damage, EachLayerTakesItsHits)
{
	struct Case
	{
		const char* what;
		const char* board;
		int key, layer, times;
		int left; // after one pass
	};
	const Case cases[] = {
		{"a barrier beside a whole match takes one hit", "- - - -\n1 1 1 -", 22, pTYPE_Element_Barrier, 1, 2},
		{"... and one from two matches", "1 1 1 -\n. . . .\n1 1 1 -", 22, pTYPE_Element_Barrier, 1, 2},
		{"ice beside a match", "- - - -\n1 1 1 -", 21, pBuffer_TYPE_IceCube, 2, 1},
		{"ice at a corner is out of reach", "- - - - -\n1 1 1 - -", 24, pBuffer_TYPE_IceCube, 2, 2},
		{"reclaim under a match", "1 1 1 -", 12, pTYPE_Element_Reclaim, 3, 2},
		{"reclaim beside one", "1 1 1 -", 14, pTYPE_Element_Reclaim, 3, 3},
		{"a cover over a piece", "1 1 1 -", 12, pBuffer_TYPE_Freeze, 1, 0},
		{"a fence between two cells of a match", "1 -\n1 -\n1 -", 21, pTYPE_Element_Barrier_DOWN, 2, 1},
		{"a fence beside a match", "1 -\n1 -\n1 -", 12, pTYPE_Element_Barrie_Left, 2, 2},
		{"a stripe over ice far away", "11 1 1 - - - - -", 17, pBuffer_TYPE_IceCube, 2, 1},
	};
	for (const Case& hit : cases)
	{
		MapRecord level = picture::plainLevel();
		picture::draw(level, hit.board);
		put(level, hit.key, hit.layer, hit.times);
		if (hit.layer == pBuffer_TYPE_IceCube || hit.layer == pTYPE_Element_Barrier)
			(*level.pveOninitMatrix)[hit.key] = pTYPE_NONE;
		pCombat& board = picture::start(std::move(level));
		ASSERT_TRUE(EliminateElement(board)) << hit.what;
		convertAndHit(board);
		EXPECT_EQ(hitsLeft(board, hit.key, hit.layer), hit.left) << hit.what;
	}
}

TEST(Damage, PiecesAndLayersCountForTheirGoals)
{
	struct Case
	{
		const char* what;
		const char* board;
		int goal;
		std::function<void(MapRecord&)> build;
		int count; // after one pass
	};
	const auto nothing = [](MapRecord&) {};
	const Case cases[] = {
		{"a new special piece counts with its match", "1 1 1 1", 1, nothing, 4},
		{"a piece that its cover has saved does not", "1 1 1 -", 1,
			[](MapRecord& level) { put(level, 12, pBuffer_TYPE_Freeze); }, 2},
		{"covers", "1 1 1 -", pBuffer_TYPE_Freeze,
			[](MapRecord& level) { put(level, 12, pBuffer_TYPE_Freeze); }, 1},
		{"reclaim counts every hit", "1 1 1 -", pTYPE_Element_Reclaim,
			[](MapRecord& level) { put(level, 12, pTYPE_Element_Reclaim, 3); }, 1},
		{"ice counts when it is gone", "- - -\n1 1 1", pBuffer_TYPE_IceCube,
			[](MapRecord& level)
			{
				put(level, 21, pBuffer_TYPE_IceCube, 2);
				put(level, 22, pBuffer_TYPE_IceCube, 1);
			},
			1},
		{"a crystal", "54 1 1 1", pTYPE_Element_Crystal, nothing, 1},
		{"a crystal that nobody wants is a piece of colour 4", "54 1 1 1", 4, nothing, 1},
		{"stripes", "11 1 1 -", pTYPE_EOEliminatType_4, nothing, 1},
	};
	for (const Case& goal : cases)
	{
		MapRecord level = picture::plainLevel();
		picture::draw(level, goal.board);
		goal.build(level);
		level.passCondition = {goalOf(goal.goal)};
		pCombat& board = picture::start(std::move(level));
		ASSERT_TRUE(EliminateElement(board)) << goal.what;
		convertAndHit(board);
		EXPECT_EQ(PGameData.pCRecords[0].Index, goal.count) << goal.what;
	}
}

TEST(Damage, EveryLayerOfACellThatIsHitTwiceBreaks)
{
	// The run hits what lies over the cover, and its stripe then the cover itself.
	for (const int obstacle : {pBuffer_TYPE_IceCube, pTYPE_Element_Poison, pTYPE_JUMP_MONSTER})
	{
		MapRecord level = picture::plainLevel();
		picture::draw(level, "- 3 -\n1 21 1");
		put(level, 22, pBuffer_TYPE_Freeze);
		put(level, 22, obstacle);
		level.passCondition = {goalOf(pBuffer_TYPE_Freeze), goalOf(obstacle)};
		pCombat& board = picture::start(std::move(level));
		ASSERT_TRUE(EliminateElement(board));
		const destroySet& pass = convertAndHit(board);
		int points = 0;
		std::size_t seen = 0;
		for (const auto& action : pass.set)
			if (const auto* part = action->list.find(22))
			{
				points += (*part)->score;
				seen += (*part)->buff.size();
			}
		EXPECT_EQ(seen, 2u) << obstacle;
		EXPECT_EQ(points, 200) << obstacle;
		for (const GoalRecord& goal : PGameData.pCRecords)
			EXPECT_EQ(goal.Index, 1) << obstacle;
	}
}

TEST(Damage, WhatIsMadeUnderACoverIsSeen)
{
	MapRecord level = picture::plainLevel();
	picture::draw(level, "1 1 1 1");
	put(level, 12, pBuffer_TYPE_Freeze);
	pCombat& board = picture::start(std::move(level));
	PGameData.playAnimating = true;
	ASSERT_TRUE(EliminateElement(board));
	ASSERT_TRUE(eliminateAllCryStalNodeInfos(board));
	EXPECT_EQ(board.array[12], 21);
	EXPECT_TRUE(picture::runUntil([&] { return board.cells[12].iconIndex == 21; }));
}

TEST(Damage, AFiredPieceFiresWhatItMeets)
{
	MapRecord level = picture::plainLevel();
	picture::draw(level, "- - - - - 6 -\n- - - - - 6 -\n11 1 1 - - 23 -");
	pCombat& board = picture::start(std::move(level));
	ASSERT_TRUE(EliminateElement(board));
	convertAndHit(board);
	for (const Cell cell : all_cells)
		EXPECT_EQ(board.array[cell] == pTYPE_NONE, cell.row == 1 || cell.col == 6) << cell.key();
}
