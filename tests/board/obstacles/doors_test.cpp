// Bombs, poison and frogs, ice storms, and the three doors.
#include "board/effects.h"
#include "board/moves.h"
#include "board/obstacles/colour_door.h"
#include "board/obstacles/flip_door.h"
#include "board/obstacles/flower.h"
#include "board/obstacles/ice_storm.h"
#include "board/obstacles/locked_door.h"
#include "board/obstacles/rabbit.h"
#include "board/picture.h"
#include "board/resolve.h"

#include <gtest/gtest.h>

namespace
{
using Keys = std::vector<int>;

struct Creatures : testing::Test
{
	Creatures() { picture::draw(level, ""); }

	// The layer takes the place of the cell's piece.
	void stand(int key, int code, LayerInfo info = {})
	{
		(*level.pveOninitMatrix)[key] = pTYPE_NONE;
		lay(key, code, std::move(info));
	}
	void lay(int key, int code, LayerInfo info = {})
	{
		level.pBuffData[key].push_back({code, std::move(info)});
	}
	void flipDoor(int key, bool open) { lay(key, pTYPE_Element_FlipDoor, FlipDoor{open}); }
	void lockedDoor(int key, DoorFacing facing, int cd, int count)
	{
		stand(key, pTYPE_Locked_Door,
			LockedDoor{
				.subType = sub_type_door, .direction = static_cast<int>(facing), .count = count, .cd = cd});
	}

	// One possible move in the upper right corner keeps the board from being shuffled.
	void start(int goal = 1)
	{
		level.passCondition[0].type = goal;
		for (const int key : {88, 87, 76})
			(*level.pveOninitMatrix)[key] = 2;
		board = &picture::start(level);
	}

	// A move that strikes these cells and no others.
	void move(const Keys& struck = {})
	{
		for (const int key : struck)
			getOneElements(*board, getRowCol(key));
		changeElementToElim(*board);
		ASSERT_TRUE(picture::settle());
	}

	Keys where(int code) const
	{
		Keys keys;
		for (const LayerPtr& layer : board->buffData.all(code))
			keys.push_back(layer->key());
		return keys;
	}
	int locks() const { return static_cast<int>(where(pTYPE_Locked_Door).size()) - 1; }
	static int collected() { return PGameData.pCRecords[0].Index; }

	MapRecord level = picture::plainLevel();
	pCombat* board = nullptr;
};
}

TEST_F(Creatures, BombsCountDownAndCoverOneCellMoreThanTheirNumber)
{
	level.bombBarrierInfo = {{33, {2, pBuffer_TYPE_IceCube, 2}}, {66, {3, pBuffer_TYPE_Freeze, 0}}};
	start();
	move();
	EXPECT_EQ(where(pBuffer_TYPE_IceCube), Keys{});
	move();
	EXPECT_EQ(where(pBuffer_TYPE_IceCube), (Keys{22, 23, 24}));
	EXPECT_EQ(board->cells[33].subType, 0);
	EXPECT_EQ(board->cells[33].iconIndex, picture::quietPiece({3, 3}));
	EXPECT_EQ(board->cells[66].subStep, 1);
	move();
	EXPECT_EQ(where(pBuffer_TYPE_Freeze), Keys{55});
}

TEST_F(Creatures, BombsSpareEachOtherAndWhatIsPrecious)
{
	level.bombBarrierInfo = {{11, {1, pBuffer_TYPE_Freeze, 8}}, {12, {1, pBuffer_TYPE_Frost, 8}},
		{21, {9, pBuffer_TYPE_Freeze, 0}}};
	start();
	board->cells[22].eggFlag = 1;
	board->cells[23].tempItem = first_booster_item + pItemTypeHammer;
	move();
	EXPECT_EQ(where(pBuffer_TYPE_Freeze), (Keys{11, 21}));
	EXPECT_EQ(where(pBuffer_TYPE_Frost), (Keys{12, 13}));
	EXPECT_EQ(board->cells[21].subType, 0) << "a bomb that still counts is put out";
	EXPECT_EQ(board->cells[22].eggFlag, 1);
}

TEST_F(Creatures, BuriedPieceIsPartOfNoHint)
{
	for (const int code : {pBuffer_TYPE_IceCube, pTYPE_Element_Barrier, pTYPE_Element_Poison})
	{
		start();
		board->buffData.insert(88, code);
		FindOne(*board);
		EXPECT_TRUE(board->InteliGroup.empty()) << code;
	}
}

TEST_F(Creatures, PoisonTakesTheLeastPreciousPieceAndRestsWhenSomeWasCleared)
{
	picture::draw(level, "13 -\n. -");
	stand(11, pTYPE_Element_Poison);
	start();
	move();
	EXPECT_EQ(where(pTYPE_Element_Poison), (Keys{11, 12}));
	EXPECT_EQ(board->array[12], pTYPE_NONE);

	board->buffData.insert(55, pTYPE_Element_Poison); // over a piece, so that nothing falls
	move({55});
	EXPECT_EQ(where(pTYPE_Element_Poison), (Keys{11, 12}));

	board->cells[13].eggFlag = board->cells[22].eggFlag = 1;
	move();
	EXPECT_EQ(where(pTYPE_Element_Poison), (Keys{11, 12, 21})) << "the stripe, rather than an egg";
}

TEST_F(Creatures, FrogAndPoisonShareOneSpread)
{
	picture::draw(level, "# - - - - - - #\n. - # - - # 14 .");
	stand(11, pTYPE_Element_PosionFrog);
	stand(18, pTYPE_Element_Poison);
	start();
	move();
	EXPECT_EQ(where(pTYPE_Element_Poison), (Keys{12, 18})) << "the frog has a plain piece";

	picture::draw(level = picture::plainLevel(), "# - - - - - - #\n. 14 # - - # - .");
	stand(11, pTYPE_Element_PosionFrog);
	stand(18, pTYPE_Element_Poison);
	start();
	move();
	EXPECT_EQ(where(pTYPE_Element_Poison), (Keys{17, 18})) << "the frog has only a stripe";
}

TEST_F(Creatures, IceStormBurstsOneHitAfterItsStrengthAndCountsThen)
{
	stand(11, pTYPE_Element_IceStorm, IceStorm{.subType = pBuffer_TYPE_IceCube, .eliminateNum = 2});
	stand(21, pBuffer_TYPE_IceCube);
	lay(12, pTYPE_Element_Reclaim);
	start(pTYPE_Element_IceStorm);
	move({11});
	move({11});
	EXPECT_EQ(where(pTYPE_Element_IceStorm), Keys{11});
	EXPECT_EQ(collected(), 0);
	move({11});
	EXPECT_EQ(where(pTYPE_Element_IceStorm), Keys{});
	EXPECT_EQ(collected(), 1);
	EXPECT_EQ(where(pBuffer_TYPE_IceCube), (Keys{21, 22}));
	EXPECT_EQ(board->buffData.getIsExist(21, pBuffer_TYPE_IceCube)->eliminateNum, 2);
}

TEST_F(Creatures, SplittingJumperCountsOnceHoweverOftenItIsHit)
{
	lay(11, pTYPE_JUMP_MONSTER2);
	start(pTYPE_JUMP_MONSTER2);
	for (int hit = 0; hit < 2; ++hit)
	{
		getOneElements(*board, {1, 1});
		convertAndHit(*board);
	}
	EXPECT_EQ(collected(), 1);
}

TEST_F(Creatures, ColourDoorThatHasCollectedTakesAColourThatNoDoorHas)
{
	stand(11, pTYPE_Element_ColorDoor);
	stand(12, pTYPE_Element_ColorDoor);
	start(pTYPE_Element_ColorDoor);
	const auto doors = board->buffData.all(pTYPE_Element_ColorDoor);
	const int& colour = doors[0]->info.of<ColourDoor>().subType;
	const int first = colour, second = doors[1]->info.of<ColourDoor>().subType;
	ASSERT_NE(first, second);
	board->array[81] = board->cells[81].iconIndex = first;
	getOneElements(*board, {8, 1});
	changeElementToElim(*board);
	EXPECT_EQ(collected(), 1);
	ASSERT_TRUE(picture::runUntil([&] { return colour != first; }));
	EXPECT_NE(colour, second);
}

TEST_F(Creatures, FlipDoorsTurnAtEveryThirdMoveAndGiveBackWhatTheyShutIn)
{
	flipDoor(11, true);
	stand(13, pTYPE_Element_Barrier);
	flipDoor(13, true);
	flipDoor(15, false);
	level.bombBarrierInfo = {{11, {5, pBuffer_TYPE_Frost, 0}}};
	start();
	const LayerPtr crate = board->buffData.getIsExist(13, pTYPE_Element_Barrier);
	crate->eliminateIndex = 2;
	for (int made = 1; made <= 9; ++made)
	{
		SCOPED_TRACE(made);
		move();
		board->coinStep = 1;
		if (made >= 3 && made < 6)
			move(); // a free move turns nothing
		board->coinStep = 0;
		const bool turned = made / 3 % 2 == 1;
		EXPECT_EQ(board->array[11], turned ? 0 : picture::quietPiece({1, 1}));
		EXPECT_EQ(board->array[15], turned ? picture::quietPiece({1, 5}) : 0);
		EXPECT_EQ(board->buffData.holds(crate), !turned);
		constexpr int fuse[] = {5, 4, 3, 0, 0, 0, 2, 1, 0, 0};
		EXPECT_EQ(board->cells[11].subStep, fuse[made]) << "it doesn't burn in there";
	}
	EXPECT_EQ(crate->eliminateIndex, 2);
}

TEST_F(Creatures, WhatAFlipDoorLetsOutWaitsForTheNextMove)
{
	for (const int key : {11, 12, 13, 14, 15, 83})
		flipDoor(key, false);
	level.ballStepInfo = std::map<int, StepBall>{{11, {9, 2}}};
	level.bombBarrierInfo = {{12, {9, pBuffer_TYPE_Frost, 0}}};
	stand(13, pTYPE_Element_Shell2, Flower{.step = 9});
	(*level.pveOninitMatrix)[61] = 11; // for the flower
	stand(14, pTYPE_Element_UFO);
	(*level.pveOninitMatrix)[14] = pTYPE_Element_UFO;
	lay(15, pTYPE_Element_Rabbit, Rabbit{});
	(*level.pveOninitMatrix)[83] = 0; // filled when its door opens, and so all have their turns again
	start();
	for (int made = 1; made <= 4; ++made)
		move();

	EXPECT_EQ(board->cells[11].subStep, 8);
	EXPECT_EQ(board->cells[12].subStep, 8);
	EXPECT_EQ(board->buffData.getIsExist(13, pTYPE_Element_Shell2)->info.of<Flower>().Index, 1);
	EXPECT_EQ(where(pTYPE_Element_UFO), Keys{24});
	EXPECT_EQ(board->cells[25].subType, pTYPE_Element_Rabbit);
}

TEST_F(Creatures, LockedDoorLengthensItsLineAndOpensAtTheEdge)
{
	lockedDoor(21, DoorFacing::right, 3, 2);
	start();
	for (const int expected : {0, 0, 2, 4, 6, 7, 0, 0, 0, 2})
	{
		move();
		EXPECT_EQ(locks(), expected) << "after move " << board->step;
	}
}

TEST_F(Creatures, HitOnOneLockOpensAllAndCounts)
{
	lockedDoor(51, DoorFacing::down, 2, 3);
	start(pTYPE_Locked_Door);
	move();
	move();
	EXPECT_EQ(where(pTYPE_Locked_Door), (Keys{21, 31, 41, 51}));
	move({31});
	EXPECT_EQ(locks(), 0);
	EXPECT_EQ(collected(), 1);
	EXPECT_EQ(board->array[31], picture::quietPiece({3, 1}));
	move();
	EXPECT_EQ(locks(), 0);
	move();
	EXPECT_EQ(locks(), 3);
}

TEST_F(Creatures, LockThatOpenedBehindAFlipDoorDoesNotComeBack)
{
	lockedDoor(14, DoorFacing::left, 2, 2);
	flipDoor(12, true);
	start();
	move();
	move();
	move();
	EXPECT_EQ(where(pTYPE_Locked_Door), (Keys{11, 13, 14})) << "the line goes on behind the shut door";
	move();
	board->buffData.getIsExist(14, pTYPE_Locked_Door)->info.of<LockedDoor>().cd = 9;
	move();
	move();
	EXPECT_EQ(board->array[12], picture::quietPiece({1, 2}));
	EXPECT_EQ(locks(), 0);
}

TEST(DoorLevels, NeedAColourForEveryDoorAndASourceForEveryGoal)
{
	const auto read = [](int goal, const std::string& layers)
	{
		readLevel(R"({"gateStep": 9, "starCondition": [1, 2, 3], "eliminatElements": {"randomNum": 1},)"
				  R"("passCondition": {"5": [{"num": 1, "type": )" +
				std::to_string(goal) + R"(}]}, "pBuffData": {)" + layers + "}}",
			picture::test_level);
	};
	const std::string door = R"([{"type": 68, "subType": 1}])";
	EXPECT_NO_THROW(read(68, R"("11": )" + door));
	EXPECT_THROW(read(68, R"("11": )" + door + R"(, "12": )" + door), LevelError);
	EXPECT_NO_THROW(read(52, R"("11": [55])"));
	EXPECT_THROW(read(55, R"("11": [55])"), LevelError);
	EXPECT_NO_THROW(read(46, R"("11": [{"type": 60, "subType": 46, "eliminateNum": 1}])"));
}
