#include "board/pieces.h"

#include "board/obstacles/flower.h"
#include "board/picture.h"
#include "board/resolve.h"

#include <gtest/gtest.h>

namespace
{
constexpr Cell laden{3, 3};
constexpr Cell other{3, 4};

// A stripe in an egg, with a jumper on it and a flower's mark.
struct LadenPiece : testing::Test
{
	LadenPiece() : board(picture::start(picture::plainLevel()))
	{
		board.array[laden] = board.cells[laden].iconIndex = 13;
		board.cells[laden].eggFlag = 1;
		jumper = board.buffData.insert(laden.key(), pTYPE_JUMP_MONSTER);
		mud = board.buffData.insert(laden.key(), pTYPE_Element_Reclaim);
		flower = board.buffData.insert(88, pTYPE_Element_Shell2);
		flower->info.of<Flower>().marked = laden;
		flower->info.of<Flower>().Index = 2;
	}

	void expectAt(Cell cell)
	{
		EXPECT_EQ(board.array[cell], 13);
		EXPECT_EQ(board.cells[cell].eggFlag, 1);
		EXPECT_EQ(board.buffData.all(pTYPE_JUMP_MONSTER), std::vector{jumper});
		EXPECT_EQ(jumper->cell(), cell);
		EXPECT_EQ(flower->info.of<Flower>().marked, cell);
		EXPECT_EQ(flower->info.of<Flower>().Index, 2);
		EXPECT_EQ(mud->cell(), laden) << "what lies on the cell stays";
	}

	pCombat& board;
	LayerPtr jumper, mud, flower;
};
}

TEST_F(LadenPiece, TakesAllAlongWhoeverMovesIt)
{
	swapPieces(board, other, laden);
	expectAt(other);
	EXPECT_EQ(board.cells[laden].eggFlag, 0);

	movePieces(board, {{other, {5, 5}}, {{5, 5}, laden}, {laden, other}});
	expectAt({5, 5});

	removePiece(board, {4, 5});
	eliminateAllCryStalNodeInfos(board);
	EXPECT_EQ(jumper->cell(), (Cell{4, 5})) << "the truth is ahead of the fall";
	picture::runUntil([&] { return board.cells(4, 5).hasPiece(); });
	expectAt({4, 5});
}

TEST_F(LadenPiece, LeavesNothingBehindWhenItGoes)
{
	removePiece(board, laden);
	EXPECT_EQ(board.array[laden], pTYPE_NONE);
	EXPECT_EQ(board.cells[laden].eggFlag, 0);
	EXPECT_FALSE(board.buffData.any(pTYPE_JUMP_MONSTER));
	EXPECT_EQ(flower->info.of<Flower>().marked, Cell{});
	EXPECT_EQ(flower->info.of<Flower>().Index, 0);
	EXPECT_TRUE(board.buffData.holds(mud));
}
