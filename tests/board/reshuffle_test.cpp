#include "board/reshuffle.h"

#include "board/runs.h"
#include "board/turn_end.h"
#include "core/chance.h"
#include "picture.h"

#include <gtest/gtest.h>

TEST(Reshuffle, LoosePiecesAllMoveHeldOnesStayAndThereIsAMove)
{
	MapRecord level = picture::plainLevel();
	level.gateStep.reset();
	level.gateTime = 60;
	level.pBuffData[44] = {{pBuffer_TYPE_Freeze}};
	level.pBuffData[45] = {{pBuffer_TYPE_IceCube}};
	picture::draw(level, "1 2 13 40\n1 1 69");
	pCombat& board = picture::start(std::move(level));
	seedChance(5);
	board.cells(7, 7).eggFlag = 1;
	PGameData.timerID = every(0.1, attemptLifetime(), [] {});
	PGameData.beganTime = gameTime() - 19.3;

	const Grid<int> before = board.array;
	bool finished = false;
	resetArray(board, nullptr, [&] { finished = true; });
	EXPECT_TRUE(PGameData.matrixReseting) << "no swap counts meanwhile";
	EXPECT_FALSE(hasRun(board));
	EXPECT_FALSE(board.InteliGroup.empty());
	for (const int held : {13, 44, 45, 77})
		EXPECT_EQ(board.array[held], before[held]) << "cell " << held;
	std::multiset<int> pieces_before;
	std::multiset<int> pieces_after;
	for (const Cell cell : all_cells)
	{
		pieces_before.insert(before[cell]);
		pieces_after.insert(board.array[cell]);
		EXPECT_EQ(board.cells[cell].iconIndex, board.array[cell]);
	}
	EXPECT_EQ(pieces_after, pieces_before);
	EXPECT_NE(board.array, before);

	EXPECT_EQ(PGameData.gateTime, 40) << "the clock stands still, rounded down";
	EXPECT_EQ(PGameData.timerID, 0);
	picture::runUntil([&] { return finished; });
	EXPECT_TRUE(finished);
}

// Three colours on a whole board: chance alone hardly ever finds an arrangement without a run.
TEST(Reshuffle, FindsAQuietBoardEvenWithFewColours)
{
	MapRecord level = picture::plainLevel();
	level.pveOninitMatrix.emplace();
	for (const Cell cell : all_cells)
		(*level.pveOninitMatrix)[cell] = 1 + (cell.row + cell.col) % 3;
	pCombat& board = picture::start(std::move(level));
	seedChance(1);
	resetArray(board, nullptr, nullptr);
	EXPECT_FALSE(hasRun(board));
	EXPECT_FALSE(PGameData.gameEnd);
}

TEST(Reshuffle, ABoardThatNeverHasAMoveIsLost)
{
	MapRecord level = picture::plainLevel();
	for (const Cell cell : all_cells)
		if (cell.row > 1 || cell.col > 3)
			level.pBuffData[cell.key()] = {{pTYPE_WALL}};
	picture::draw(level, "1 2 3");
	pCombat& board = picture::start(std::move(level));
	routeTipClock(board, [] { ADD_FAILURE() << "the move went on"; });
	picture::runUntil([] { return false; });
	EXPECT_TRUE(PGameData.gameEnd);
	EXPECT_FALSE(PGameData.won);
}
