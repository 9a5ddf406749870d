// Jumpers, swallow monsters, flowers, shells, disguises and storms, each through whole turns.
#include "../picture.h"
#include "board/effects.h"
#include "board/obstacles/flower.h"
#include "board/obstacles/storm.h"
#include "board/obstacles/swallow_monster.h"
#include "board/resolve.h"
#include "board/runs.h"
#include "board/view.h"
#include "core/chance.h"

#include <gtest/gtest.h>

namespace
{
// Far from the corner in which things happen there is always a move, so nothing is reshuffled.
MapRecord levelWith(const std::string& corner = "")
{
	seedChance(1);
	MapRecord level = picture::plainLevel();
	picture::draw(level, corner);
	for (const int key : {85, 86, 88})
		(*level.pveOninitMatrix)[key] = 2;
	return level;
}

void put(MapRecord& level, int key, int code, LayerInfo info = {})
{
	level.pBuffData[key].push_back({code, std::move(info)});
}

// A counted move that clears nothing: only the creatures act.
void passMove(pCombat& board)
{
	changeElementToElim(board);
	ASSERT_TRUE(picture::settle());
}

void hit(pCombat& board, Cell cell)
{
	getOneElements(board, cell, StruckBy::hammer);
}

std::vector<int> keysOf(const pCombat& board, int code)
{
	std::vector<int> keys;
	for (const Cell cell : board.buffData.cellsWith({code}))
		keys.push_back(cell.key());
	return keys;
}
}

TEST(Jumpers, HopOnlyWhereTheyMay)
{
	const struct
	{
		const char* what;
		std::vector<std::pair<int, int>> beside; // of a jumper in the lower left corner
		std::vector<int> after;
	} cases[] = {
		{"the one free neighbour", {{21, pBuffer_TYPE_Freeze}}, {12}},
		{"fenced in", {{21, pTYPE_FENSE_DOWN}, {12, pTYPE_FENSE_Left}}, {11}},
		{"not where another has just left",
			{{21, pBuffer_TYPE_Freeze}, {12, pTYPE_JUMP_MONSTER}, {22, pBuffer_TYPE_Freeze}}, {11, 13}},
		{"not two onto one piece",
			{{21, pBuffer_TYPE_Freeze}, {13, pTYPE_JUMP_MONSTER}, {23, pBuffer_TYPE_Freeze},
				{14, pBuffer_TYPE_Freeze}},
			{12, 13}},
	};
	for (const auto& test : cases)
	{
		MapRecord level = levelWith();
		put(level, 11, pTYPE_JUMP_MONSTER);
		for (const auto& [key, code] : test.beside)
			put(level, key, code);
		pCombat& board = picture::start(std::move(level));
		passMove(board);
		EXPECT_EQ(keysOf(board, pTYPE_JUMP_MONSTER), test.after) << test.what;
	}
}

TEST(Jumpers, ASplitterCountsOnceAndBecomesTwoWhereThereIsRoom)
{
	for (const bool room : {true, false})
	{
		MapRecord level = levelWith();
		level.passCondition[0].type = pTYPE_JUMP_MONSTER2;
		put(level, 11, pTYPE_JUMP_MONSTER2);
		put(level, 21, pBuffer_TYPE_Freeze);
		if (!room)
			put(level, 12, pTYPE_FENSE_Left);
		pCombat& board = picture::start(std::move(level));
		hit(board, {1, 1});
		eliminateAllCryStalNodeInfos(board);
		hit(board, {1, 1});
		passMove(board);
		EXPECT_EQ(PGameData.pCRecords.front().Index, 1);
		EXPECT_FALSE(board.buffData.any(pTYPE_JUMP_MONSTER2));
		EXPECT_EQ(keysOf(board, pTYPE_JUMP_MONSTER), (room ? std::vector{11, 12} : std::vector{11}));
	}
}

TEST(SwallowMonster, SitsOutTwoTurnsAfterAHitAndGoesAtTheSecond)
{
	MapRecord level = levelWith(". \n - \n -");
	level.passCondition[0].type = pTYPE_JUMP_MONSTER3;
	(*level.pveOninitMatrix)[31] = pTYPE_JUMP_MONSTER3;
	put(level, 31, pTYPE_JUMP_MONSTER3);
	pCombat& board = picture::start(std::move(level));
	const LayerPtr monster = board.buffData.all(pTYPE_JUMP_MONSTER3).at(0);
	for (const Cell cell : all_cells)
		board.cells[cell].eggFlag = cell == Cell{1, 8} || cell == Cell{3, 1} ? 0 : 1;

	hit(board, {3, 1});
	hit(board, {2, 1});
	passMove(board);
	EXPECT_EQ(monster->cell(), (Cell{2, 1}));
	EXPECT_EQ(board.cells(2, 1).iconIndex, pTYPE_JUMP_MONSTER3) << "it fell after its hit, and is still seen";
	passMove(board);
	EXPECT_EQ(monster->cell(), (Cell{2, 1}));
	board.cells(8, 1).eggFlag = 1;
	passMove(board);
	EXPECT_EQ(monster->cell(), (Cell{1, 8})) << "the only piece that is no egg";

	hit(board, monster->cell());
	passMove(board);
	EXPECT_EQ(PGameData.pCRecords.front().Index, 0) << "it had recovered from the first hit";
	hit(board, monster->cell());
	passMove(board);
	EXPECT_EQ(PGameData.pCRecords.front().Index, 1);
	EXPECT_FALSE(board.buffData.any(pTYPE_JUMP_MONSTER3));
}

TEST(Flower, MarksTheBestPieceAndEatsItWhenItsCountHasRunOut)
{
	MapRecord level = levelWith(". 11 - 31");
	put(level, 11, pTYPE_Element_Shell2, Flower{.step = 2});
	pCombat& board = picture::start(std::move(level));
	const Flower& flower = board.buffData.all(pTYPE_Element_Shell2).at(0)->info.of<Flower>();
	for (const int move : {1, 2})
	{
		passMove(board);
		EXPECT_EQ(flower.marked, (Cell{1, 4}));
		EXPECT_EQ(flower.Index, move);
	}
	const LayerPtr cover = board.buffData.insert(14, pBuffer_TYPE_Freeze);
	passMove(board);
	EXPECT_EQ(board.array(1, 4), 31) << "it waits while its piece is covered";
	board.buffData.deleteBarrier(cover);
	passMove(board);
	EXPECT_EQ(board.array(1, 4), picture::quietPiece({2, 4}));
	EXPECT_EQ(flower.Index, 0);
	passMove(board);
	EXPECT_EQ(flower.marked, (Cell{1, 2}));

	board.buffData.insert(12, pBuffer_TYPE_Freeze);
	for (const int col : {3, 4})
		board.array(1, col) = board.cells(1, col).iconIndex = 1;
	ASSERT_TRUE(EliminateElement(board));
	passMove(board);
	EXPECT_EQ(flower.Index, 2) << "a match took the cover, and the flower still waits for the piece";
}

TEST(Shell, TurnsWithCountedMovesAndMatchesAsItOpens)
{
	MapRecord level = levelWith("1 1");
	level.nodeInfoExtra[11] = pTYPE_Element_Shell;
	pCombat& board = picture::start(std::move(level));
	passMove(board);
	EXPECT_EQ(board.cells(1, 1).subState, 1);

	board.array(1, 3) = board.cells(1, 3).iconIndex = 1;
	board.coinStep = 1;
	passMove(board);
	EXPECT_EQ(PGameData.pCRecords.front().Index, 0) << "a free move leaves it shut";
	passMove(board);
	EXPECT_EQ(PGameData.pCRecords.front().Index, 3);
	EXPECT_FALSE(board.buffData.any(pTYPE_Element_Shell));
}

TEST(Disguise, AWholeBoardChangesWithoutARunAndAStripeStaysAStripe)
{
	MapRecord level = levelWith();
	level.disguiseInfo.emplace();
	for (const Cell cell : all_cells)
		if (cell.row < 8)
			level.disguiseInfo->insert(cell.key());
	pCombat& board = picture::start(std::move(level));
	board.array(1, 1) = 11;
	showPiece(board, board.cells(1, 1));
	for (int move = 0; move < 3; ++move)
	{
		const std::string before = picture::show(board);
		passMove(board);
		EXPECT_NE(picture::show(board), before);
		EXPECT_FALSE(hasRun(board));
		for (const Cell cell : all_cells)
			EXPECT_EQ(board.cells[cell].iconIndex, board.array[cell]);
	}
	EXPECT_EQ(board.array(1, 1), 11);
	EXPECT_FALSE(board.cells(1, 1).isDisguise);
}

TEST(Storm, StrikesEverySecondMoveAndOnlyPiecesThatCarryNothing)
{
	for (const int kind : {pTYPE_Element_Barrier, pBuffer_TYPE_Freeze, pBuffer_TYPE_IceCube})
	{
		MapRecord level = levelWith("- - 11");
		level.randomStorm = std::make_shared<const StormSettings>(StormSettings{kind, 2, 5});
		level.disguiseInfo = std::set{11};
		pCombat& board = picture::start(std::move(level));
		for (const Cell cell : all_cells)
			board.cells[cell].eggFlag = cell.key() > 13;
		passMove(board);
		EXPECT_FALSE(board.buffData.any(kind));
		passMove(board);
		EXPECT_EQ(keysOf(board, kind), (std::vector{11, 12}));
		EXPECT_EQ(board.cells(1, 1).hasPiece(), kind == pBuffer_TYPE_Freeze);
		EXPECT_EQ(board.cells(1, 1).isDisguise, kind == pBuffer_TYPE_Freeze);
	}
}
