// Cage, wind bag, snowman, river monsters and moving road, each in its own turn.
// In the levels, 44 is the cell in row 4, column 4, and a layer goes by its code (board/codes.h): 42 mud,
// 45 a frozen piece, 46 ice, 47 and 56 jumpers, 59 a cage, 63 a snowman's quarter, 70 a chain's door or lock,
// 71 a wind bag.
#include "../picture.h"
#include "board/obstacles/cage.h"
#include "board/obstacles/moving_road.h"
#include "board/obstacles/snowman.h"
#include "board/obstacles/star_war_monster.h"
#include "board/obstacles/targets.h"
#include "board/obstacles/wind_bag.h"
#include "board/swap.h"
#include "core/assets.h"
#include "core/chance.h"

#include <gtest/gtest.h>

namespace
{
MapRecord levelWith(const std::string& fields, const std::string& goal = R"("type": 3, "num": 999)")
{
	return readLevel(R"({"gateStep": 30, "starCondition": [1, 2, 3], "passCondition": {"5": [{)" + goal +
			R"(}]}, "eliminatElements": {"randomNum": 4, "Inevitable": [3, 4, 5, 6]}, )" + fields + "}",
		picture::test_level);
}

// Quiet pieces wherever the level leaves room for one.
pCombat& start(MapRecord level, const std::string& drawn = "")
{
	constexpr LayerKinds hold_no_piece{
		pTYPE_Element_ReScure, pTYPE_WindBag, pTYPE_Element_SnowMan, pBuffer_TYPE_IceCube};
	picture::draw(level, drawn);
	for (const auto& [key, layers] : level.pBuffData)
		for (const StartLayer& layer : layers)
			if (hold_no_piece.has(layer.type))
				(*level.pveOninitMatrix)[key] = pTYPE_NONE;
	if (level.monsterInfo)
		for (const auto& [key, monster] : level.monsterInfo->monsters)
			for (const Cell cell : blockAt(getRowCol(key)))
				(*level.pveOninitMatrix)[cell] = pTYPE_NONE;
	return picture::start(std::move(level));
}

// Until the phase hands on or begins to resolve. Gives the seconds that it took.
double play(pCombat& board, ObstaclePhase phase)
{
	const double began = gameTime();
	const auto handed_on = std::make_shared<bool>(false);
	PGameData.playAnimating = true;
	phase(board, [handed_on] { *handed_on = true; });
	EXPECT_TRUE(picture::runUntil([&] { return *handed_on || !board.sets.empty(); })) << "frozen";
	return gameTime() - began;
}

void hit(pCombat& board, int key, int code, int times = 1)
{
	while (times-- > 0)
		board.buffData.remove(key, code);
}

int hitsLeft(const pCombat& board, int key, int code)
{
	const LayerPtr layer = board.buffData.getIsExist(key, code);
	return layer ? layer->eliminateNum - layer->eliminateIndex : 0;
}

int countOf(const pCombat& board, int code)
{
	const auto is = [&](Cell cell) { return board.array[cell] == code || board.buffData.has(cell, code); };
	return static_cast<int>(cellsWhere(is).size());
}

std::string snowman(int key, const std::string& settings)
{
	std::string parts;
	int index = 0;
	for (const Cell cell : blockAt(getRowCol(key)))
	{
		const std::string own = ++index == 1 ? R"("subType": 1, )" + settings : R"("subType": 2)";
		parts += (index > 1 ? ", \"" : "\"") + std::to_string(cell.key()) + R"(": [{"type": 63, "index": )" +
			std::to_string(index) + ", " + own + "}]";
	}
	return parts;
}

std::string monster(int key, int type, const std::string& attack, int cd = 1, int blood = 3)
{
	return "\"" + std::to_string(key) + R"(": {"type": )" + std::to_string(type) + R"(, "attackInfo": )" +
		attack + R"(, "cd": )" + std::to_string(cd) + R"(, "blood": )" + std::to_string(blood) + "}";
}

std::string monsters(const std::string& all)
{
	return R"("monsterHitBlood": [1, 2, 3, 4], "monsterInfo": {)" + all + "}";
}

// Eggs are nobody's target: only these cells are left to be picked.
void leaveOnly(pCombat& board, std::initializer_list<int> keys)
{
	for (const Cell cell : all_cells)
		if (board.array[cell] && !std::ranges::count(keys, cell.key()))
			board.cells[cell].eggFlag = 1;
}
}

TEST(Cage, OpensAtItsCountLosesTheSurplusAndNeedsThreeFromThenOn)
{
	pCombat& board = start(levelWith(R"("pBuffData": {
		"44": [{"type": 59, "subType": 1, "count": 2, "reScureTime": 5, "reScureIndex": 0}]})"));
	const Cage& cage = board.buffData.getIsExist(44, pTYPE_Element_ReScure)->info.of<Cage>();
	hit(board, 44, pTYPE_Element_ReScure, 4);
	EXPECT_EQ(play(board, processReScure), 0);
	EXPECT_EQ(cage.reScureTime, 1);
	EXPECT_EQ(countOf(board, 1), 0);

	hit(board, 44, pTYPE_Element_ReScure, 3);
	play(board, processReScure);
	EXPECT_EQ(countOf(board, 1), 2);
	EXPECT_EQ(cage.reScureTime - cage.reScureIndex, 3);
}

TEST(Cage, TwoNeverTurnTheSameCellNorASpecialOrFrozenPiece)
{
	pCombat& board = start(levelWith(R"("pBuffData": {"12": [45],
		"44": [{"type": 59, "subType": 1, "count": 30}], "46": [{"type": 59, "subType": 2, "count": 99}]})"),
		"13 4");
	hit(board, 44, pTYPE_Element_ReScure, 3);
	hit(board, 46, pTYPE_Element_ReScure, 3);
	play(board, processReScure);
	EXPECT_EQ(countOf(board, 1), 30);
	EXPECT_EQ(countOf(board, 2), 30);
	EXPECT_EQ(picture::show(board, 1, 2), "13 4\n");
}

TEST(WindBag, BlowsAtBoostersThenObstaclesThenMud)
{
	const struct
	{
		int count;
		int ice_left, mud_left;
	} cases[] = {{1, 3, 2}, {2, 2, 2}, {3, 2, 1}};
	for (const auto& row : cases)
	{
		pCombat& board = start(levelWith(R"("tempItemData": {"11": {"value": 3, "itemID": 110000003}},
			"pBuffData": {"18": [46, 46, 46], "88": [42, 42], "55": [{"type": 71, "count": )" +
			std::to_string(row.count) + "}]}"));
		hit(board, 55, pTYPE_WindBag, 2);
		EXPECT_EQ(play(board, processWindBag), 0) << "not full yet";
		hit(board, 55, pTYPE_WindBag, 3);
		EXPECT_NEAR(play(board, processWindBag), 1.8, 0.02);
		EXPECT_TRUE(board.cells[11].isBusy());
		EXPECT_EQ(hitsLeft(board, 18, pBuffer_TYPE_IceCube), row.ice_left);
		EXPECT_EQ(hitsLeft(board, 88, pTYPE_Element_Reclaim), row.mud_left);

		PGameData.PassCondition = row.count == 1; // the bonus must not score single
		ASSERT_TRUE(picture::runUntil([&] { return !board.mechanics.of<WindBags>().windBagFlag; }));
		EXPECT_EQ(board.buffData.getIsExist(55, pTYPE_WindBag)->info.of<WindBag>().windIndex, 0);
	}
}

TEST(WindBag, ChoosesTheWorstOfItsKind)
{
	const struct
	{
		const char* layers;
		int key, code, left;
	} cases[] = {
		{R"("11": [46], "18": [46, 46, 46])", 18, pBuffer_TYPE_IceCube, 2},
		{R"("11": [42, 42], "18": [42])", 11, pTYPE_Element_Reclaim, 1},
	};
	for (int round = 0; round < 6; ++round)
	{
		const auto blow = [](const std::string& layers) -> pCombat&
		{
			pCombat& board =
				start(levelWith(R"("pBuffData": {"55": [{"type": 71, "count": 1}], )" + layers + "}"));
			hit(board, 55, pTYPE_WindBag, 3);
			play(board, processWindBag);
			return board;
		};
		for (const auto& row : cases)
			EXPECT_EQ(hitsLeft(blow(row.layers), row.key, row.code), row.left) << row.layers;
		EXPECT_TRUE(blow(R"("11": [47], "18": [56])").buffData.has(11, pTYPE_JUMP_MONSTER));
	}
}

TEST(Snowman, SmashesHisOwnListThenMudThenIceThenPiecesThatCarryNothing)
{
	const struct
	{
		int count;
		int listed, other_mud, ice, pieces, points;
	} cases[] = {{2, 1, 1, 2, 0, 1000}, {4, 0, 0, 2, 0, 2000}, {5, 0, 0, 1, 0, 2100}, {9, 0, 0, 0, 1, 2100}};
	for (const auto& row : cases)
	{
		pCombat& board =
			start(levelWith(R"("pBuffData": {"11": [42, 42, 42], "18": [42], "15": [46, 46], )" +
					  snowman(44, R"("points": [[1, 1]], "count": )" + std::to_string(row.count)) + "}"),
				"3");
		leaveOnly(board, {11});
		for (const int key : {44, 45, 54})
			hit(board, key, pTYPE_Element_SnowMan);
		play(board, processElementSnowMan);
		EXPECT_EQ(countOf(board, pTYPE_Element_SnowMan), 4);

		hit(board, 55, pTYPE_Element_SnowMan);
		play(board, processElementSnowMan);
		EXPECT_EQ(countOf(board, pTYPE_Element_SnowMan), 0);
		EXPECT_EQ(hitsLeft(board, 11, pTYPE_Element_Reclaim), row.listed);
		EXPECT_EQ(hitsLeft(board, 18, pTYPE_Element_Reclaim), row.other_mud);
		EXPECT_EQ(hitsLeft(board, 15, pBuffer_TYPE_IceCube), row.ice);
		EXPECT_EQ(PGameData.pCRecords[0].Index, row.pieces);
		EXPECT_EQ(PGameData.PVEScore, row.points);
		EXPECT_EQ(PGameData.flyingPoints, row.points);
		EXPECT_EQ(countOf(board, pTYPE_NONE), row.ice > 0) << "his cells are filled";
	}
}

TEST(StarWarMonster, EachKindStrikesInItsOwnWayEverySecondMove)
{
	const struct
	{
		int type, leaves, thickness;
	} cases[] = {{101, pBuffer_TYPE_IceCube, 3}, {102, pBuffer_TYPE_Freeze, 0},
		{103, pTYPE_Element_Poison, 0}, {104, pTYPE_JUMP_MONSTER, 0}, {105, pTYPE_Element_Crystal, 0},
		{106, pTYPE_Element_Barrie_Left, 2}};
	for (const auto& row : cases)
	{
		pCombat& board = start(levelWith(monsters(monster(44, row.type, "[3, 3]", 2))));
		leaveOnly(board, {11, 15});
		board.step = 1;
		for (int pass = 0; pass < 3; ++pass)
			EXPECT_EQ(play(board, processStarWarMonster), 0);
		board.step = 2;
		play(board, processStarWarMonster);
		EXPECT_EQ(countOf(board, row.leaves), 2) << row.type;
		EXPECT_EQ(hitsLeft(board, 11, row.leaves), row.thickness) << row.type;
		EXPECT_EQ(play(board, processStarWarMonster), 0) << "once in this move";
	}
}

TEST(StarWarMonster, SwallowsSpecialPiecesOrElseFivePlainOnes)
{
	for (const auto& [drawn, swallowed] : {std::pair{"13", 1}, std::pair{"3", 5}})
	{
		pCombat& board = start(levelWith(monsters(monster(17, 107, "[2]"))), drawn);
		board.step = 1;
		EXPECT_NEAR(play(board, processStarWarMonster), 1.2, 0.02);
		EXPECT_EQ(std::ranges::count(board.sets.front()->falls, true, &fallAction::isCreate), swallowed);
		EXPECT_EQ(countOf(board, 13), 0);
	}
}

TEST(StarWarMonster, ASecondOneSharesTheTargetsAndLooksAgain)
{
	for (const auto& [second, ice] : {std::pair{101, 4}, {102, 2}, {104, 2}})
	{
		pCombat& board =
			start(levelWith(monsters(monster(44, 101, "[1, 2]") + "," + monster(66, second, "[1, 2]"))));
		leaveOnly(board, {11});
		board.step = 1;
		play(board, processStarWarMonster);
		EXPECT_EQ(hitsLeft(board, 11, pBuffer_TYPE_IceCube), ice);
		EXPECT_EQ(countOf(board, pBuffer_TYPE_Freeze) + countOf(board, pTYPE_JUMP_MONSTER), 0);
	}
}

TEST(StarWarMonster, BloodBelowZeroCountsAndItsCellsOpenInItsTurn)
{
	pCombat& board = start(levelWith(monsters(monster(44, 101, "[1, 1]")), R"("type": 100, "num": 9)"));
	hitStarWarMonster(board, board.buffData.getIsExist(55, monster_parts), blow_of_two_bombs);
	EXPECT_EQ(PGameData.pCRecords[0].Index, 4);
	EXPECT_EQ(countOf(board, 101), 4);
	board.step = 1;
	play(board, processStarWarMonster);
	EXPECT_EQ(countOf(board, 101) + countOf(board, pTYPE_NONE) + countOf(board, pBuffer_TYPE_IceCube), 0);
}

TEST(StarWarMonster, ASwapOfStripesThatWinsIsPlayedBeforeTheBonus)
{
	pCombat& board =
		start(levelWith(monsters(monster(15, 101, "[1, 1]")), R"("type": 100, "num": 1)"), "11 12");
	ASSERT_TRUE(exchangePieces(board, {1, 1}, {1, 2}));
	EXPECT_TRUE(PGameData.PassCondition);
	EXPECT_FALSE(board.automaticEliminating || !board.tipAnimateQueue.empty() || board.tipPlays);
	EXPECT_TRUE(picture::settle());
	EXPECT_TRUE(PGameData.won);
}

TEST(MovingRoad, CarriesPiecesAndLayersRoundButLeavesFixedFences)
{
	pCombat& board = start(levelWith(R"("pBuffData": {"11": [45], "12": [-6], "22": [47]}, "MovingRoad": [
		[{"cells": [11, 12, 22]}],
		[{"direction": -2, "cells": [13, 14]}, {"direction": 2, "cells": [24, 23]}]])"),
		"1 13 14 15\n"
		"2 16 11 22");
	board.cells[12].eggFlag = 1;
	EXPECT_NEAR(play(board, processMovingRoad), 1, 0.02);
	EXPECT_EQ(picture::show(board, 2, 4), "1 16 15 22\n13 2 14 11\n");
	EXPECT_TRUE(board.buffData.has(12, pBuffer_TYPE_Freeze) && board.buffData.has(12, pTYPE_FENSE_Left));
	EXPECT_TRUE(board.buffData.has(11, pTYPE_JUMP_MONSTER));
	EXPECT_EQ(board.cells[22].eggFlag, 1);

	board.usingItemEliminate = true;
	EXPECT_EQ(play(board, processMovingRoad), 0) << "a booster is no move";
}

TEST(MovingRoad, MovesOnceAlsoWhenItMakesARun)
{
	seedChance(1); // some refills leave no move, and then all pieces are mixed
	pCombat& board = start(
		levelWith(R"("MovingRoad": [[{"direction": -2, "cells": [11, 12, 13, 14]}, {"cells": [18, 17]}]])"),
		"1 1 2 1 - - 2 1");
	play(board, processMovingRoad);
	ASSERT_FALSE(board.sets.empty());
	ASSERT_TRUE(picture::settle());
	EXPECT_EQ(board.array[17], 1);
	EXPECT_EQ(board.array[18], 2);
	EXPECT_FALSE(board.mechanics.of<MovingRoads>().movingRoadFlag);
}

TEST(Giants, ALevelIsRefusedWhereTheyCannotStand)
{
	const std::string road = R"(, "MovingRoad": [[{"cells": [45, 46]}]])";
	const std::string cases[] = {
		R"("pBuffData": {"88": [{"type": 63, "subType": 1, "index": 1, "count": 1}]})",
		R"("pBuffData": {"44": [{"type": 63, "subType": 2, "index": 2}]})",
		monsters(monster(18, 102, "[1]")),
		monsters(monster(11, 102, "[1]") + "," + monster(22, 102, "[1]")),
		monsters(monster(34, 102, "[1]")) + road,
		R"("pBuffData": {)" + snowman(44, R"("count": 1)") + "}" + road,
		R"("pBuffData": {"41": [{"type": 70, "subType": 1, "direction": 2, "count": 1, "cd": 1}]})" + road,
		R"("MovingRoad": [[{"cells": [11, 13]}]])",
		R"("MovingRoad": [[{"direction": 2, "cells": [11, 12]}]])",
		R"("MovingRoad": [[], [{"cells": [11, 12]}]])",
	};
	for (const std::string& fields : cases)
		EXPECT_THROW(levelWith(fields), LevelError) << fields;
	EXPECT_NO_THROW(levelWith(monsters(monster(11, 102, "[1]")), R"("type": 45, "num": 1)"));
	EXPECT_THROW(levelWith(monsters(monster(11, 102, "[1]")), R"("type": 46, "num": 1)"), LevelError);
}
