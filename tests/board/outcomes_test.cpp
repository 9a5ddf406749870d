// Whole games from a seed, with every obstacle and every booster: each must bring exactly the score and goals
// in its row. After an intended change of the rules, copy the new rows, which the failure prints.
#include "board/boosters.h"
#include "board/passages.h"
#include "picture.h"
#include "players/hint_player.h"
#include "runtime/state/map_table.h"

#include <gtest/gtest.h>

#include <filesystem>

namespace
{
constexpr const char* trial_levels = "tests/play/obstacles/";

struct Outcome
{
	std::string level; // a file in `trial_levels`, or one of `everydayLevel`
	int seed = 0;
	int moves = 0; // made until the goal was met, or all
	int score = 0;
	std::vector<int> goals;

	bool operator==(const Outcome&) const = default;
};

const Outcome outcomes[] = {
	{"crates, mud, frost, freezes", 1, 35, 45410, {2, 9, 6, 6}},
	{"fences, crystals, walls, portals", 1, 35, 17430, {3, 3, 4}},
	{"krathongs, buds, eggs", 11, 39, 55260, {4, 19}},
	{"the monster road", 1, 30, 195520, {56, 0}},
	{"special pieces", 1, 35, 15235, {18, 5, 71}},
	{"bomb_1120", 1, 28, 27435, {41}},
	{"cage_1140", 1, 15, 91315, {19}},
	{"clouds_1150", 1, 10, 91085, {26}},
	{"colour_door_1124", 1, 8, 106110, {51}},
	{"crowd_1160", 1, 30, 11085, {29}},
	{"disguise_1114", 1, 11, 85655, {46}},
	{"flip_door_1125", 1, 15, 114650, {4}},
	{"flower_1112", 1, 19, 65575, {31}},
	{"ice_storm_1123", 1, 13, 130225, {3}},
	{"jumper_1110", 1, 19, 66935, {9}},
	{"locked_door_1126", 1, 8, 119255, {5}},
	{"moving_road_1146", 1, 12, 88905, {46}},
	{"poison_1121", 1, 10, 81975, {7}},
	{"poison_frog_1122", 1, 8, 89200, {6}},
	{"rabbit_1131", 1, 8, 95610, {7}},
	{"restless_1116", 1, 25, 20025, {2, 1, 0}},
	{"road_1155", 1, 2, 210, {0}},
	{"shell_1113", 1, 17, 82285, {46}},
	{"snowman_1142", 1, 8, 143500, {12}},
	{"star_war_monster_1143", 1, 25, 67700, {25}},
	{"star_war_monster_1144", 1, 8, 138775, {19}},
	{"star_war_monster_1145", 1, 8, 145855, {21}},
	{"step_ball_1133", 1, 8, 42020, {31}},
	{"storm_1115", 1, 8, 98160, {11}},
	{"swallow_monster_1111", 1, 15, 97685, {4}},
	{"turbo_1006", 1, 11, 134875, {2}},
	{"turbo_1130", 1, 37, 122960, {3}},
	{"ufo_1132", 2, 9, 104755, {2}},
	{"wind_bag_1141", 1, 8, 102405, {15, 4}},
};

void PrintTo(const Outcome& game, std::ostream* out)
{
	*out << "{\"" << game.level << "\", " << game.seed << ", " << game.moves << ", " << game.score << ", {";
	for (std::size_t i = 0; i < game.goals.size(); ++i)
		*out << (i ? ", " : "") << game.goals[i];
	*out << "}},";
}

// What the trial levels leave out.
std::optional<MapRecord> everydayLevel(const std::string& name)
{
	MapRecord level = picture::plainLevel();
	level.eliminatElements.Inevitable = {1, 2, 3, 4, 5};
	level.eliminatElements.randomNum = 5;
	const auto put = [&](int code, std::initializer_list<int> keys)
	{
		for (const int key : keys)
			level.pBuffData[key].push_back({code});
	};
	const auto collect = [&](std::initializer_list<int> kinds)
	{
		const GoalEntry many = level.passCondition.front();
		level.passCondition.clear();
		for (const int kind : kinds)
			level.passCondition.emplace_back(many).type = kind;
	};
	if (name == "crates, mud, frost, freezes")
	{
		put(pTYPE_Element_Barrier, {33, 36});
		put(pTYPE_Element_Reclaim, {11, 12, 21, 44, 44, 45, 45, 28, 17, 18});
		put(pBuffer_TYPE_Frost, {53, 54, 55, 56, 81, 88});
		put(pBuffer_TYPE_Freeze, {14, 15, 62, 67, 41, 48});
		collect({pTYPE_Element_Barrier, pTYPE_Element_Reclaim, pBuffer_TYPE_Frost, pBuffer_TYPE_Freeze});
	}
	else if (name == "fences, crystals, walls, portals")
	{
		put(pTYPE_Element_Barrier_DOWN, {43, 44, 44, 45});
		put(pTYPE_Element_Barrie_Left, {23, 25, 25, 65});
		put(pTYPE_FENSE_DOWN, {61});
		put(pTYPE_FENSE_Left, {37});
		put(pTYPE_WALL, {48});
		put(pTYPE_HOLL, {52});
		put(pTYPE_HELL, {81});
		level.portals = {{38, 58}};
		for (const int key : {12, 16, 34, 66})
			level.nodeInfoExtra[key] = pTYPE_Element_Crystal;
		collect({pTYPE_Element_Barrier_DOWN, pTYPE_Element_Barrie_Left, pTYPE_Element_Crystal});
	}
	else if (name == "krathongs, buds, eggs")
	{
		level.goalMode = PVEPlayModelToy;
		level.eliminatElements.Inevitable = {1, 2, 3, pTYPE_Element_Combinant};
		level.eliminatElements.randomNum = 4;
		collect({pBuffer_TYPE_Toy1, pTYPE_Element_Combinant2});
		for (int col = 1; col <= pMaxCol; ++col)
			level.passCondition.front().pointouts.push_back({1, col});
		gui27_Table.eggCount = 3;
	}
	else if (name == "special pieces")
	{
		level.caculateType = ElimCalculateType1;
		level.InitMatix = {{44, 11}, {45, 32}, {11, 40}, {12, 23}, {87, 34}, {88, 35}};
		collect({pTYPE_EOEliminatType_4, pTYPE_EOEliminatType_4_USEROW, 1});
	}
	else if (name == "the monster road") // the trial level's road is too short to reach the coins
	{
		level = *MapCondition(weekend_level);
		level.id = picture::test_level;
	}
	else
	{
		return {};
	}
	return level;
}

// False when it finds nothing to be used on.
bool useBooster(pCombat& board, int kind)
{
	UseItem(board, kind);
	if (kind == pItemTypeFresh || kind == pItemTypeAddStep)
		return true;
	const int first = randomUpTo(static_cast<int>(all_cells.size()));
	for (std::size_t tried = 0; tried < all_cells.size(); ++tried)
	{
		const Cell cell = all_cells[(first + tried) % all_cells.size()];
		const Cell next = cell.right();
		if (kind != pItemTypeForeceChange ? useArmedItemOn(board, cell)
										  : next.isOnBoard() && board.array[cell] && board.array[next] &&
					board.array[cell] != board.array[next] && areNeighbours(board, cell, next) &&
					!checkShellMove(board, cell, next) && exchangePieces(board, cell, next))
			return true;
	}
	disarmItem(board);
	return false;
}

// Any move, and after every second one the next booster.
Outcome play(const std::string& name, int seed)
{
	constexpr int boosters[] = {pItemTypeHammer, pItemTypeMagic, pItemTypeForeceChange, pItemTypePowerMagic,
		pItemTypeFresh, pItemTypeAddStep};
	const std::optional<MapRecord> everyday = everydayLevel(name);
	useLevel(everyday ? *everyday : readLevelFile(trial_levels + name + ".json", picture::test_level));
	HintPlayer player(picture::test_level, static_cast<std::uint64_t>(seed), Taste::anyHint);
	gui27_Table.eggCount = 0;
	pCombat& board = *PGameData.combat;
	int score = 0; // a loss takes it away
	const auto isOpen = [&]
	{
		score = std::max(score, PGameData.PVEScore);
		return PGameData.gameEnd ||
			(!PGameData.playAnimating && !PGameData.matrixReseting && !PGameData.PassCondition &&
				!isBoosterOrSwapUnderWay(board) && PGameData.flyingPoints == 0);
	};
	for (std::size_t turn = 1; player.isPlaying(); ++turn)
	{
		player.move();
		picture::runUntil(isOpen);
		if (!player.isPlaying() || turn % 2 != 0 || turn / 2 > std::size(boosters))
			continue;
		EXPECT_TRUE(useBooster(board, boosters[turn / 2 - 1])) << name << ", turn " << turn;
		picture::runUntil(isOpen);
	}
	Outcome game{name, seed, PGameData.PassCondition ? PGameData.useStep : board.step, score, {}};
	for (const GoalRecord& goal : PGameData.pCRecords)
		game.goals.push_back(goal.Index);
	return game;
}
}

TEST(Outcomes, SeededGamesBringTheirScoreAndGoals)
{
	for (const Outcome& pinned : outcomes)
		EXPECT_EQ(play(pinned.level, pinned.seed), pinned);
}

TEST(Outcomes, EveryTrialLevelHasItsRow)
{
	for (const auto& file : std::filesystem::directory_iterator(trial_levels))
		if (const std::string name = file.path().stem();
			file.path().extension() == ".json" && std::ranges::count(outcomes, name, &Outcome::level) == 0)
			ADD_FAILURE() << "add the row " << testing::PrintToString(play(name, 1));
}
