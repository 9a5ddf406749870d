#include "board/boosters.h"

#include "board/level_end.h"
#include "board/obstacles/clouds.h"
#include "board/swap.h"
#include "core/chance.h"
#include "picture.h"

#include <gtest/gtest.h>

namespace
{
pCombat& startWith(const std::string& board_picture, const std::map<int, int>& layers = {})
{
	MapRecord level = picture::plainLevel();
	level.passCondition[0].type = pBuffer_TYPE_Freeze;
	picture::draw(level, board_picture);
	for (const auto& [key, code] : layers)
		level.pBuffData[key].push_back({code});
	return picture::start(std::move(level));
}
}

TEST(Boosters, EachKnowsItsTargets)
{
	struct Case
	{
		const char* what;
		int code;
		int layer;
		bool hammer;
		bool wand;
		bool power_magic;
	};
	constexpr int no_layer = pTYPE_Mark;
	const Case cases[] = {
		{"a plain piece", 1, no_layer, true, true, true},
		{"a stripe", 11, no_layer, true, false, true},
		{"a colour bomb", 40, no_layer, true, false, false},
		{"a combinant piece", 7, no_layer, true, false, false},
		{"a crystal", 54, no_layer, true, false, false},
		{"a toy", 69, no_layer, false, false, false},
		{"a frozen piece", 1, pBuffer_TYPE_Freeze, true, true, true},
		{"an ice cube", 0, pBuffer_TYPE_IceCube, true, false, false},
		{"an empty cell", 0, no_layer, false, false, false},
		{"a river monster", 0, pType_Monster_Poison, false, false, false},
		{"a wall", 0, pTYPE_WALL, false, false, false},
	};
	for (const Case& c : cases)
	{
		pCombat& board = startWith(std::to_string(c.code), {{11, c.layer}});
		const nodeInfo& cell = board.cells(1, 1);
		EXPECT_EQ(pveCheckItemCanUse(board, cell, pItemTypeHammer), c.hammer) << "hammer, " << c.what;
		EXPECT_EQ(pveCheckItemCanUse(board, cell, pItemTypeMagic), c.wand) << "wand, " << c.what;
		EXPECT_EQ(pveCheckItemCanUse(board, cell, pItemTypePowerMagic), c.power_magic) << "magic, " << c.what;
	}
}

TEST(Boosters, PowerMagicTurnsTheRingIntoStripesAndFiresThem)
{
	pCombat& board = startWith("1 40 -\n2 54 1", {{21, pBuffer_TYPE_Freeze}});
	UseItem(board, pItemTypePowerMagic);
	ASSERT_TRUE(useArmedItemOn(board, {1, 1}));
	EXPECT_EQ(picture::show(board, 2, 2), "11 40\n22 54\n") << "bombs and crystals stay";
	EXPECT_EQ(PGameData.pCRecords[0].Index, 1) << "melted ice counts";
	ASSERT_TRUE(picture::settle());
	EXPECT_EQ(board.step, 0) << "no move was used";
	EXPECT_TRUE(board.usingItemEliminate);
	EXPECT_EQ(board.useItemType, 0);
}

// The badge with the new moves still flies when the player swaps. That swap is a move like any other.
TEST(Boosters, AddedMovesArriveWithoutTouchingTheMoveInProgress)
{
	pCombat& board = startWith("1 1 2 1");
	const int moves = *PGameData.gateStep;
	UseItem(board, pItemTypeAddStep);
	ASSERT_TRUE(exchangePieces(board, {1, 4}, {1, 3}));
	ASSERT_TRUE(picture::runUntil([&] { return *PGameData.gateStep > moves; }));
	EXPECT_EQ(*PGameData.gateStep, moves + 5);
	EXPECT_TRUE(PGameData.playAnimating);
	EXPECT_FALSE(board.usingItemEliminate);
	EXPECT_FALSE(board.usingItem);
}

// Whatever lies under a lock, the wand leaves no piece there that can never be matched.
TEST(Boosters, TheWandUnderALockChangesPlainPiecesOnly)
{
	for (const int code : {0, 11, 40, 54})
	{
		pCombat& board = startWith(std::to_string(code), {{11, pTYPE_Locked_Door}});
		UseItem(board, pItemTypeMagic);
		ASSERT_TRUE(useArmedItemOn(board, {1, 1}));
		EXPECT_EQ(board.array(1, 1), code);
	}
}

// The badge of more moves may still be flying, or a free swap wait for its first piece.
TEST(Boosters, ATapOnALockSpendsNoBoosterThatStrikesNoCell)
{
	for (const int kind : {pItemTypeForeceChange, pItemTypeAddStep})
	{
		pCombat& board = startWith("1", {{11, pTYPE_Locked_Door}});
		UseItem(board, kind);
		EXPECT_FALSE(useArmedItemOn(board, {1, 1})) << kind;
		EXPECT_EQ(board.array(1, 1), 1);
		EXPECT_FALSE(PGameData.fingerMoving) << "or the board takes no touch any more";
	}
}

TEST(Boosters, NoneIsSpentWhereItWouldDoNothing)
{
	pCombat& locked = startWith("40 40\n1 40", {{11, pTYPE_Locked_Door}});
	EXPECT_FALSE(pveCheckItemCanUse(locked, locked.cells(1, 1), pItemTypePowerMagic)) << "only bombs around";

	pCombat& board =
		startWith(". . .", {{11, pTYPE_Element_SnowMan}, {12, pTYPE_NONE}, {13, pTYPE_Element_Clouds}});
	const auto takesHammer = [&](int key)
	{ return pveCheckItemCanUse(board, board.cells[key], pItemTypeHammer); };
	EXPECT_TRUE(takesHammer(11) && takesHammer(13));
	board.buffData.remove(11, pTYPE_Element_SnowMan);
	EXPECT_FALSE(takesHammer(11)) << "this quarter is hit already";
	board.buffData.insert(12, pTYPE_Element_Reclaim);
	EXPECT_FALSE(takesHammer(12)) << "mud in a room that is still dry";
	board.buffData.getIsExist(13, pTYPE_Element_Clouds)->info.of<Cloud>().subType =
		pTYPE_Element_Cloud_Monster;
	EXPECT_FALSE(takesHammer(13)) << "a monster's cloud";
}

TEST(Boosters, AFreeSwapThatTakesTheLastMoveIsFollowedByAReshuffle)
{
	pCombat& board = startWith("1 1 2 1");
	UseItem(board, pItemTypeForeceChange);
	exchangePieces(board, {1, 1}, {2, 1});
	ASSERT_TRUE(picture::runUntil([] { return !PGameData.fingerMoving; }));
	EXPECT_TRUE(PGameData.matrixReseting) << "the board is shut at once";
	ASSERT_TRUE(picture::runUntil([] { return !PGameData.matrixReseting; }));
	EXPECT_FALSE(board.InteliGroup.empty());
	EXPECT_EQ(board.step, 0);
}

TEST(Boosters, NoneIsSpentWhereTheBoardWouldStayAsItIs)
{
	const auto used = [](int kind) -> int& { return PGameData.items[first_booster_item + kind].UseNumber; };
	// Frozen pieces stay, and the two that are loose have no other arrangement without a run.
	MapRecord level = picture::plainLevel();
	for (const Cell cell : all_cells)
		if (cell.row > 1 || cell.col > 4)
			level.pBuffData[cell.key()] = {{pTYPE_WALL}};
	level.pBuffData[11] = level.pBuffData[12] = {{pBuffer_TYPE_Freeze}};
	picture::draw(level, "1 1 2 1");
	pCombat& frozen = picture::start(level);
	used(pItemTypeFresh) = 0;
	UseItem(frozen, pItemTypeFresh);
	EXPECT_FALSE(PGameData.gameEnd) << "the board has a move";
	EXPECT_EQ(picture::show(frozen, 1, 4), "1 1 2 1\n");
	EXPECT_FALSE(frozen.InteliGroup.empty());
	EXPECT_EQ(used(pItemTypeFresh), 0);
	EXPECT_EQ(frozen.useItemType, 0);

	pCombat& board = startWith("1 1 2 1");
	used(pItemTypeForeceChange) = 0;
	UseItem(board, pItemTypeForeceChange);
	EXPECT_FALSE(exchangePieces(board, {1, 1}, {1, 2})) << "two alike";
	ASSERT_TRUE(picture::runUntil([] { return !PGameData.fingerMoving; }));
	EXPECT_EQ(used(pItemTypeForeceChange), 0);
	EXPECT_TRUE(exchangePieces(board, {1, 2}, {1, 3})) << "it is still in the player's hand";
	ASSERT_TRUE(picture::runUntil([] { return !PGameData.fingerMoving; }));
	EXPECT_EQ(used(pItemTypeForeceChange), 1);
	EXPECT_EQ(board.step, 0);
}

// The time of a score level ends while the hammer or a free swap is on its way: the bonus waits for it, and
// comes once.
TEST(Boosters, TheEndOfTheTimeWaitsForABlowThatIsOnItsWay)
{
	for (const int kind : {pItemTypeHammer, pItemTypeForeceChange})
	{
		MapRecord level = picture::plainLevel();
		level.gateStep.reset();
		level.gateTime = 60;
		level.goalMode = PVEPlayModelScore;
		level.passCondition[0].type = 100;
		picture::draw(level, "1 2 13 4");
		pCombat& board = picture::start(std::move(level));
		PGameData.PVEScore = 100;
		UseItem(board, kind);
		if (kind == pItemTypeHammer)
			ASSERT_TRUE(useArmedItemOn(board, {8, 8}));
		else
			ASSERT_TRUE(exchangePieces(board, {1, 1}, {1, 2}));
		PGameData.EndingComing = true;
		pveCheckPassCondition(pGAMETYPE_TIME);
		ASSERT_TRUE(picture::runUntil([] { return PGameData.gameEnd; }));
		EXPECT_TRUE(PGameData.won);
		EXPECT_EQ(getCountSpeciallyElements(board), 0) << "the stripe has fired, kind " << kind;
	}
}
