#include "board/level_end.h"
#include "board/swap.h"
#include "board/turn_end.h"
#include "core/chance.h"
#include "picture.h"

#include <gtest/gtest.h>

namespace
{
MapRecord almostWon(const char* board)
{
	MapRecord level = picture::plainLevel();
	picture::draw(level, board);
	level.passCondition[0].num = 3;
	level.gateStep = 4;
	return level;
}
}

TEST(LevelEnd, LeftoverMovesBecomeFireworks)
{
	MapRecord level = almostWon("- - 1 -\n1 1 - -");
	for (int presentation : {ElimCalculateDefalut, ElimCalculateType1})
	{
		seedChance(3);
		level.caculateType = presentation;
		pCombat& board = picture::start(level);
		ASSERT_TRUE(exchangePieces(board, {1, 3}, {2, 3}));
		ASSERT_TRUE(picture::runUntil([] { return PGameData.gameEnd; })) << "the won level never ended";
		EXPECT_TRUE(PGameData.won);
		EXPECT_EQ(board.lastStep, 3);
		EXPECT_EQ(board.step, 4) << "each meteor uses a move";
		EXPECT_GE(PGameData.PVEScore, 3 * 2500);
	}
}

TEST(LevelEnd, AgainstTimeThereIsNothingToFire)
{
	MapRecord level = almostWon("- - 1 -\n1 1 - -");
	level.gateStep.reset();
	level.gateTime = 60;
	seedChance(3);
	pCombat& board = picture::start(level);
	ASSERT_TRUE(exchangePieces(board, {1, 3}, {2, 3}));
	ASSERT_TRUE(picture::runUntil([] { return PGameData.gameEnd; }));
	EXPECT_TRUE(PGameData.PassCondition);
	EXPECT_EQ(board.lastStep, 0);
}

// The last move leaves none behind, so the board is reshuffled first. Nobody is there to buy more moves.
TEST(LevelEnd, AWeeklyRunThatEndsOnAStuckBoardHasItsBonusTime)
{
	for (const int event : {weekday_level, weekend_level})
	{
		pCombat& board = picture::start(almostWon("13"));
		PGameData.wayPoint = event;
		PGameData.playAnimating = true;
		board.step = 4;
		checkMatrixbeforeEnd(board);
		ASSERT_TRUE(picture::runUntil([] { return PGameData.gameEnd; }));
		for (const Cell cell : all_cells)
			EXPECT_FALSE(CheckIsSpecial(board.array[cell])) << event << ": a stripe has not fired";
	}
}

TEST(LevelEnd, LeavingALevelStopsAllThatItHadPlanned)
{
	MapRecord level = almostWon("- - 1 -\n1 1 - -");
	ASSERT_TRUE(exchangePieces(picture::start(level), {1, 3}, {2, 3}));
	ASSERT_TRUE(picture::runUntil([] { return PGameData.PassCondition; }));
	PprepareGameStart();
	startBoard();
	picture::runUntil([] { return false; });
	EXPECT_FALSE(PGameData.gameEnd) << "the old board has ended the new attempt";
	EXPECT_EQ(PGameData.PVEScore, 0);
	EXPECT_EQ(PGameData.combat->step, 0);
}

TEST(Combinations, PlayToTheirEndInBothPresentations)
{
	const char* boards[] = {"40 13 -", "40 33 -", "40 40 -", "13 23 -", "13 33 -", "33 34 -", "40 3 -"};
	for (const char* picture_of : boards)
		for (const int presentation : {ElimCalculateDefalut, ElimCalculateType1})
		{
			seedChance(5);
			MapRecord level = picture::plainLevel();
			picture::draw(level, picture_of);
			level.caculateType = presentation;
			pCombat& board = picture::start(std::move(level));
			ASSERT_TRUE(exchangePieces(board, {1, 1}, {1, 2})) << picture_of;
			ASSERT_TRUE(picture::runUntil([] { return !PGameData.fingerMoving; }));
			ASSERT_TRUE(picture::settle()) << picture_of << " froze in presentation " << presentation;
			EXPECT_EQ(board.step, 1);
			EXPECT_FALSE(board.automaticEliminating);
			for (const Cell cell : all_cells)
				EXPECT_EQ(board.cells[cell].iconIndex, board.array[cell])
					<< picture_of << " at " << cell.key();
		}
}

TEST(Combinations, TwoBombsStrikeTheWholeBoard)
{
	MapRecord level = picture::plainLevel();
	picture::draw(level, "40 40 -");
	level.pBuffData[88] = {{pBuffer_TYPE_Frost}};
	level.pBuffData[55] = {{pBuffer_TYPE_IceCube}};
	(*level.pveOninitMatrix)[55] = pTYPE_NONE;
	pCombat& board = picture::start(std::move(level));
	ASSERT_TRUE(exchangePieces(board, {1, 1}, {1, 2}));
	ASSERT_TRUE(picture::runUntil([&] { return !board.buffData.has(88, pBuffer_TYPE_Frost); }));
	EXPECT_FALSE(board.buffData.has(55, pBuffer_TYPE_IceCube));
	EXPECT_TRUE(picture::settle());
}
