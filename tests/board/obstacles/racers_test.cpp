// Turbo, rabbits, UFO and step ball.
#include "../picture.h"
#include "board/obstacles/rabbit.h"
#include "board/obstacles/step_ball.h"
#include "board/obstacles/turbo.h"
#include "board/obstacles/ufo.h"
#include "board/resolve.h"
#include "core/assets.h"
#include "core/chance.h"

#include <gtest/gtest.h>

#include <fstream>

namespace
{
using Keys = std::vector<int>;

MapRecord levelWith(const std::map<int, int>& layers = {})
{
	seedChance(1);
	MapRecord level = picture::plainLevel();
	picture::draw(level, "-");
	for (const auto& [key, code] : layers)
	{
		level.pBuffData[key].push_back({code});
		if (code == pTYPE_WALL || code == pBuffer_TYPE_IceCube)
			(*level.pveOninitMatrix)[key] = pTYPE_NONE;
	}
	return level;
}

void put(MapRecord& level, int key, int code, int piece, LayerInfo info = {})
{
	if (code == pTYPE_Element_Rabbit)
		info = Rabbit{};
	level.pBuffData[key].push_back({code, std::move(info)});
	(*level.pveOninitMatrix)[key] = piece;
}

// A move that clears nothing, and all that follows it.
void passMove(pCombat& board)
{
	changeElementToElim(board);
	ASSERT_TRUE(picture::settle());
}

// One phase alone, before any run that it makes is resolved.
void act(pCombat& board, ObstaclePhase phase)
{
	board.reEliminateCounts.clear();
	phase(board, [] {});
}

Keys keysOf(const pCombat& board, int kind)
{
	Keys keys;
	for (const Cell cell : all_cells)
		if (board.cells[cell].subType == kind || board.buffData.has(cell, kind))
			keys.push_back(cell.key());
	return keys;
}

void layWay(MapRecord& level, int way, const Keys& points)
{
	for (int i = 0; i < std::ssize(points); ++i)
	{
		Light light;
		light.path[way] = {.Index = i + 1, .sPoint = points[i] == points.back() ? points[0] : 0};
		put(level, points[i], pTYPE_Element_Light, (*level.pveOninitMatrix)[points[i]], light);
	}
	put(level, points[0], pTYPE_Element_Turbo, pTYPE_NONE, Turbo{.subType = way, .points = points});
}

// Neighbouring columns deal different colours, and none that lies on the board.
void dealNothingThatMatches(MapRecord& level)
{
	for (int col = 1; col <= pMaxCol; ++col)
		level.eliminatElements.channelElemets[col] = {col % 2 + 1};
}

void lightAndPass(pCombat& board, const Keys& keys)
{
	for (const int key : keys)
		board.buffData.remove(key, pTYPE_Element_Light);
	passMove(board);
}

Keys litCells(const pCombat& board)
{
	Keys keys;
	for (const LayerPtr& light : board.buffData.all(pTYPE_Element_Light))
		if (isLit(*light))
			keys.push_back(light->key());
	return keys;
}
}

TEST(Turbo, DrivesAsFarAsItsWayIsLitAndOpen)
{
	const struct
	{
		const char* what;
		Keys lit;
		int piece_at_83;
		int ends_at;
	} cases[] = {
		{"two cells", {82, 83}, 2, 83},
		{"a gap", {83, 84}, 2, 81},
		{"a toy", {82, 83, 84}, pBuffer_TYPE_Toy1, 82},
		{"a crystal", {82, 83, 84}, pTYPE_Element_Crystal, 82},
	};
	for (const auto& c : cases)
	{
		MapRecord level = levelWith();
		dealNothingThatMatches(level);
		(*level.pveOninitMatrix)[83] = c.piece_at_83;
		layWay(level, 1, {81, 82, 83, 84, 85});
		pCombat& board = picture::start(level);
		lightAndPass(board, c.lit);
		EXPECT_EQ(keysOf(board, pTYPE_Element_Turbo), Keys{c.ends_at}) << c.what;
		EXPECT_EQ(litCells(board), Keys{c.ends_at}) << c.what;
		for (int key = 81; key <= 85; ++key)
			EXPECT_EQ(board.array[key] == pTYPE_NONE, key == c.ends_at) << c.what << " " << key;
	}
}

TEST(Turbo, AsManyAreBornAsTheGoalStillNeeds)
{
	for (const int goal : {3, 4, 9})
	{
		MapRecord level = levelWith();
		dealNothingThatMatches(level);
		level.passCondition[0].type = pTYPE_Element_Turbo;
		level.passCondition[0].num = goal;
		layWay(level, 1, {81, 82, 83});
		layWay(level, 2, {88, 87, 86});
		pCombat& board = picture::start(level);
		lightAndPass(board, {82, 83, 87, 86});
		EXPECT_EQ(PGameData.pCRecords[0].Index, 2);
		EXPECT_EQ(keysOf(board, pTYPE_Element_Turbo), (goal == 3 ? Keys{81} : Keys{81, 88})) << goal;
		EXPECT_EQ(board.buffData.all(pTYPE_Element_Turbo).size(), goal == 3 ? 1u : 2u);
		EXPECT_EQ((PGameData.PVEScore + PGameData.flyingPoints) / 10000, 2);
	}
}

TEST(Turbo, IsBornInPlaceOfAFrozenPiece)
{
	MapRecord level = levelWith();
	dealNothingThatMatches(level);
	level.passCondition[0].type = pTYPE_Element_Turbo;
	layWay(level, 1, {81, 82, 83});
	pCombat& board = picture::start(level);
	lightAndPass(board, {82});
	board.buffData.insert(81, pBuffer_TYPE_Freeze);
	lightAndPass(board, {83});
	EXPECT_EQ(keysOf(board, pTYPE_Element_Turbo), Keys{81});
	EXPECT_EQ(board.array[81], pTYPE_NONE);
	EXPECT_FALSE(board.cells[81].hasPiece());
}

TEST(Climbers, RabbitsAndUFOsPassWhatTheyMay)
{
	constexpr int ice = pBuffer_TYPE_IceCube, wall = pTYPE_WALL, freeze = pBuffer_TYPE_Freeze;
	const struct
	{
		const char* what;
		Keys start;
		std::map<int, int> layers;
		Keys rabbits, ufos;
	} cases[] = {
		{"open", {21}, {}, {31}, {31}},
		{"two on one another", {21, 31}, {}, {31, 41}, {31, 41}},
		{"ice", {21}, {{31, ice}}, {41}, {41}},
		{"a frozen piece", {21}, {{31, freeze}}, {41}, {41}},
		{"ice twice", {21}, {{31, ice}, {41, ice}}, {21}, {21}},
		{"walls and ice", {21}, {{31, wall}, {41, wall}, {51, ice}}, {21}, {61}},
		{"two under ice", {21, 31}, {{41, ice}}, {21, 31}, {31, 51}},
	};
	for (const auto& c : cases)
		for (const int kind : {pTYPE_Element_Rabbit, pTYPE_Element_UFO})
		{
			const bool ufo = kind == pTYPE_Element_UFO;
			MapRecord level = levelWith(c.layers);
			for (const int key : c.start)
				put(level, key, kind, ufo ? kind : 1);
			pCombat& board = picture::start(level);
			passMove(board);
			EXPECT_EQ(keysOf(board, kind), ufo ? c.ufos : c.rabbits) << c.what << ", kind " << kind;
			for (const int key : keysOf(board, kind))
				EXPECT_EQ(board.array[key], ufo ? kind : 1) << c.what;
		}
}

TEST(Climbers, OneThatHasLeaptPastItsExitLosesTheLevelAMoveLater)
{
	for (const int kind : {pTYPE_Element_Rabbit, pTYPE_Element_UFO})
	{
		MapRecord level = levelWith({{51, pTYPE_WALL}});
		level.gateStep = 2; // it is told apart from a level that ran out of moves
		level.randomPutIn = std::make_shared<PutInSettings>(PutInSettings{{}, 9, 1, {{1, 5}}});
		if (kind == pTYPE_Element_UFO)
			put(level, 41, kind, kind, UFO{std::vector(pMaxCol, 5)});
		else
			put(level, 41, kind, 1);
		pCombat& board = picture::start(level);
		passMove(board);
		EXPECT_EQ(keysOf(board, kind), Keys{61});
		EXPECT_FALSE(PGameData.gameEnd);
		passMove(board);
		EXPECT_TRUE(PGameData.gameEnd && !PGameData.won) << kind;
		EXPECT_EQ(PGameData.runaway, kind == pTYPE_Element_UFO ? Runaway::sky_lantern : Runaway::rabbit);
	}
}

TEST(Rabbits, ComeOutOfOpenHolesAndTheOwedOnesWaitForOne)
{
	MapRecord level = levelWith({{13, pBuffer_TYPE_IceCube}, {21, pBuffer_TYPE_Freeze}});
	put(level, 21, pTYPE_Element_Rabbit, 1);
	(*level.pveOninitMatrix)[15] = TYPE_ELEMINATE_5;
	level.tempItemData[14] = {3, first_booster_item + pItemTypeHammer};
	level.randomPutIn =
		std::make_shared<PutInSettings>(PutInSettings{{{1, 3}, {1, 4}, {1, 5}, {1, 7}}, 2, 1, {}});
	pCombat& board = picture::start(level);
	act(board, processRabbit);
	board.step = 1;
	act(board, processRandomPutIn);
	EXPECT_EQ(keysOf(board, pTYPE_Element_Rabbit), Keys{21}) << "frozen, it stays; nobody is due";
	board.step = 2;
	act(board, processRandomPutIn);
	EXPECT_EQ(keysOf(board, pTYPE_Element_Rabbit), (Keys{17, 21})) << "the plain piece first";

	std::vector<PieceDetails>& owed = board.mechanics.of<Rabbits>().reliveElementRabbit;
	owed.resize(2);
	board.step = 3;
	act(board, processRandomPutIn);
	EXPECT_EQ(keysOf(board, pTYPE_Element_Rabbit), (Keys{15, 17, 21}));
	EXPECT_TRUE(board.cells[15].isMust);
	EXPECT_LE(board.array[15], pNormalMax_ICON);
	EXPECT_EQ(owed.size(), 1u) << "ice and booster keep it waiting";
}

TEST(StepBalls, CountDownOnceAMoveAndBurstForNothing)
{
	MapRecord level = levelWith();
	dealNothingThatMatches(level);
	level.ballStepInfo = std::map<int, StepBall>{{81, {2, 5}}, {14, {3, 2}}, {16, {-1, 2}}};
	pCombat& board = picture::start(level);
	passMove(board);
	passMove(board);
	EXPECT_EQ(keysOf(board, pTYPE_Element_Ball_Step), (Keys{14, 16}));
	EXPECT_EQ(board.cells[14].subStep, 1);
	EXPECT_EQ(PGameData.gateStep, 30);

	board.buffData.insert(14, pTYPE_JUMP_MONSTER);
	act(board, processBallStepInfo);
	EXPECT_EQ(board.cells[14].subStep, 1) << "under a jumper it waits";
}

TEST(Racers, LevelsThatCannotWorkAreRefused)
{
	const struct
	{
		const char *file, *good, *bad, *says;
	} cases[] = {
		{"turbo_1130", "[21, 22, 23,", "[22, 23,", "starts on the first"},
		{"turbo_1130", "23, 33, 43", "23, 43", "not beside"},
		{"turbo_1130", "43, 44]", "43, 53]", "needs a light"},
		{"turbo_1130", "\"sPoint\": 21", "\"sPoint\": 11", "sPoint"},
		{"rabbit_1131", "[1, 7]", "[8, 7]", "exit row"},
		{"ufo_1132", "[33, 66]", "[33]", "position"},
		{"ufo_1132", "{\"3\":", "{\"5\":", "toy level"},
	};
	for (const auto& c : cases)
	{
		std::stringstream file;
		file << std::ifstream(assetFile("../tests/play/obstacles/" + std::string(c.file) + ".json")).rdbuf();
		std::string text = file.str();
		text.replace(text.find(c.good), std::string_view(c.good).size(), c.bad);
		try
		{
			readLevel(text, picture::test_level);
			ADD_FAILURE() << "took " << c.bad;
		}
		catch (const LevelError& error)
		{
			EXPECT_NE(std::string(error.what()).find(c.says), std::string::npos) << error.what();
		}
	}
}
