// The first twenty levels from their opening to their result, by the moves at which the game hints; and what
// happens when the player leaves a level at any moment.
#include "board/board.h"
#include "board/level.h"
#include "board_view/places.h"
#include "core/chance.h"
#include "core/clock.h"
#include "level/level_fixture.h"
#include "level/result_screen.h"
#include "runtime/screens/world_map.h"

namespace
{
constexpr int first_level = 1001;
constexpr int last_level = 1020;

struct WholeLevelTest : LevelTest
{
	static void playHint()
	{
		const std::optional<BoardMove> move = bestMove();
		ASSERT_TRUE(move);
		tap(*cellOnScreen(move->row, move->column));
		tap(*cellOnScreen(move->to_row, move->to_column));
	}

	// Makes a move whenever it is the player's turn. Fails when the game has frozen.
	static void playToResult()
	{
		constexpr double a_look = 0.25, frozen = 20;
		double last_answer = gameTime();
		int last_score = 0;
		while (!isResultShown())
		{
			const Button* give_up = button("level.give_up");
			const bool my_turn = give_up || PVECheckCanTouch();
			if (my_turn || PGameData.PVEScore != last_score)
				last_answer = gameTime();
			last_score = PGameData.PVEScore;
			if (give_up)
				tap(middleOnScreen(*give_up));
			else if (my_turn)
				playHint();
			ASSERT_LT(gameTime() - last_answer, frozen) << "frozen on level " << PGameData.wayPoint;
			playQuickly(a_look);
		}
	}
};

// A level's special pieces fire one by one, or all shots are planned first.
struct Presentation : WholeLevelTest, testing::WithParamInterface<int>
{
};
}

TEST_P(Presentation, EveryLevelComesToItsResult)
{
	for (int id = first_level; id <= last_level; ++id)
	{
		const MapRecord own = *MapCondition(id);
		MapRecord level = own;
		level.caculateType = GetParam();
		useLevel(level);
		startLevel(id);
		playToResult();
		EXPECT_TRUE(PGameData.gameEnd) << id;
		EXPECT_GT(PGameData.combat ? PGameData.combat->step : 1, 0) << id;
		useLevel(own);
	}
}
INSTANTIATE_TEST_SUITE_P(BothWays, Presentation, testing::Values(ElimCalculateDefalut, ElimCalculateType1));

TEST_F(WholeLevelTest, NothingOfAnAttemptReachesTheNextOne)
{
	constexpr int times = 40;
	constexpr double longest_visit = 9;
	for (int i = 0; i < times; ++i)
	{
		startLevel(randomBetween(first_level, last_level));
		const double leaves = gameTime() + longest_visit * randomUpTo(1000) / 1000;
		while (gameTime() < leaves)
		{
			if (PVECheckCanTouch())
				playHint();
			playQuickly(0.05 * randomUpTo(10));
		}
		if (i % 4 == 0)
		{
			goToMap(PGameData.wayPoint);
			playQuickly(2);
		}
		const int next = randomBetween(first_level, last_level);
		startLevel(next);
		playQuickly(8);
		const int moves_left = PGameData.gateStep.value_or(0);
		EXPECT_EQ(PGameData.wayPoint, next);
		ASSERT_EQ(PGameData.gameState, PGameStateTypeGamePlaying) << next;
		EXPECT_EQ(PGameData.PVEScore, 0) << next;
		EXPECT_EQ(PGameData.combat->step, 0) << next;
		EXPECT_EQ(moves_left, MapCondition(next)->gateStep.value_or(0)) << next;
		for (const GoalRecord& goal : PGameData.pCRecords)
			EXPECT_EQ(goal.Index, 0) << next;
		for (const Cell place : all_cells)
		{
			const nodeInfo& cell = PGameData.combat->cells[place];
			ASSERT_EQ(cell.hasPiece(), cell.node.get() != nullptr) << next << ", cell " << place.key();
			ASSERT_TRUE(!cell.node || cell.node->parent() == boardLayer()) << next << ", " << place.key();
		}
	}
}
