// Every lesson in the tables, played by a newcomer who does what it asks.
#include "board/level.h"
#include "core/clock.h"
#include "engine/scene/scenes.h"
#include "level/level_fixture.h"
#include "light.h"
#include "players/pupil.h"
#include "rules/cooldown_ids.h"
#include "runtime/state/battle_table.h"
#include "runtime/state/map_table.h"

#include <set>

namespace
{
constexpr int strokes_at_most = 12;

struct LessonTest : LevelTest
{
	LessonTest() { ENABLE_ROOKIE2 = true; }

	static void start(int level)
	{
		ASSERT_TRUE(MapCondition(level));
		startLevel(level);
		playQuickly(0.1);
	}

	static void make(Stroke stroke)
	{
		touchBegan(0, stroke.from);
		for (const float part : {0.3f, 0.6f, 1.0f})
		{
			playFrame(frame_seconds);
			touchMoved(0, between(stroke.from, stroke.to, part));
		}
		touchEnded(0, stroke.to);
		playFrame(frame_seconds);
	}

	// A level may be redrawn, but what its lesson speaks of must stay where it is.
	static void expectWhatIsPointedAt()
	{
		for (const Step& step : allSteps())
			if (step.next && step.next == currRookieStep() && (!step.level || step.level == getGuideLevel()))
			{
				for (const LayersAt& layers : step.layers)
					for (const Cell cell : layers.cells)
						EXPECT_TRUE(PGameData.combat->buffData.getIsExist(cell.key(), layers.code))
							<< "step " << step.id << " misses " << layers.code << " at " << cell.key();
			}
	}

	// A taught swipe must be taken for a move.
	static bool follow()
	{
		return followLesson([](double seconds) { playQuickly(seconds); },
			[](Stroke stroke)
			{
				const std::string next = currRookieStep();
				expectWhatIsPointedAt();
				make(stroke);
				EXPECT_TRUE(stroke.from == stroke.to || PGameData.playAnimating) << "refused before " << next;
			});
	}

	static void swipe(Cell from, Cell to)
	{
		make({*cellOnScreen(from.row, from.col), *cellOnScreen(to.row, to.col)});
		playQuickly(5);
	}

	static void expectLevelIsThePlayers()
	{
		EXPECT_FALSE(checkIsRookieStep()) << "stuck before " << currRookieStep();
		EXPECT_TRUE(PVECheckCanTouch());
		EXPECT_EQ(PGameData.combat->pool.lesson, nullptr);
		EXPECT_TRUE(canBePressed(*button("level.pause")));
		for (const nodeInfo* cell : pieces())
			EXPECT_EQ(cell->node->parent(), gui17_Table.gameViewLayer.get()) << cell->cell().key();
		playQuickly(0.3);
		EXPECT_EQ(gui17_Table.MidLayer->path({1, 1})->opacity, 1) << "Nak";
	}

	static std::vector<const nodeInfo*> pieces()
	{
		std::vector<const nodeInfo*> found;
		for (const Cell cell : all_cells)
			if (PGameData.combat->cells[cell].node)
				found.push_back(&PGameData.combat->cells[cell]);
		return found;
	}

	static bool isLastStep(const std::string& id)
	{
		return std::ranges::any_of(
			allSteps(), [&](const Step& step) { return step.id == id && step.mask == Mask::none; });
	}
};

std::set<int> taughtLevels()
{
	std::set<int> levels;
	for (const Opening& opening : allOpenings())
		levels.insert(opening.level);
	return levels;
}
}

TEST_F(LessonTest, EveryLessonTakesItsTaughtMovesAndComesToItsEnd)
{
	gui27_Table.tools[0].choose = true; // two lessons are about what was chosen before the level
	gui27_Table.eggCount = 1;
	for (const int level : taughtLevels())
	{
		SCOPED_TRACE(level);
		ASSERT_NO_FATAL_FAILURE(start(level));
		int strokes = 0;
		while (strokes < strokes_at_most && follow())
			++strokes;
		EXPECT_GT(strokes, 0);
		EXPECT_TRUE(isLastStep(currRookieStep())) << "it ends before " << currRookieStep();
		expectLevelIsThePlayers();
	}
}

TEST_F(LessonTest, NoTwoStepsShareAnId)
{
	std::set<std::pair<std::string, int>> ids; // steps of several levels may have one name
	for (const Step& step : allSteps())
		EXPECT_TRUE(ids.emplace(step.id, step.level).second) << step.id;
	for (const Opening& opening : allOpenings())
		EXPECT_TRUE(ids.emplace(opening.id, opening.level).second) << opening.id;
}

TEST_F(LessonTest, OnlyTheTaughtSwipeReachesTheBoard)
{
	start(1001);
	follow();
	swipe({7, 7}, {6, 7}); // a move, but the next one
	swipe({6, 3}, {5, 3}); // leaves the gate
	EXPECT_EQ(PGameData.combat->step, 0);
	EXPECT_EQ(currRookieStep(), "104");
	EXPECT_FALSE(canBePressed(*button("level.pause")));

	swipe({6, 3}, {6, 2}); // the same two, the other way round
	EXPECT_EQ(currRookieStep(), "105");
}

TEST_F(LessonTest, TheTouchThatBringsTheFirstSwipeMayMakeIt)
{
	start(1001);
	playQuickly(8);
	swipe({6, 2}, {6, 3});
	EXPECT_EQ(currRookieStep(), "105");
}

TEST_F(LessonTest, ATapGoesOnOnlyAfterASecondAndByOneStep)
{
	start(1043);
	follow();
	ASSERT_EQ(currRookieStep(), "904");
	playQuickly(0.8);
	tap({160, 240});
	EXPECT_TRUE(checkIsRookieStep());
	playQuickly(0.3);
	tap({160, 240});
	expectLevelIsThePlayers();
}

TEST_F(LessonTest, WhoSkipsGetsTheLevelAndHintsThatFitIt)
{
	for (const int level : {1001, 1002, 1003, 1004, 1005})
	{
		SCOPED_TRACE(level);
		start(level);
		playQuickly(8);
		press("lesson.skip");
		expectLevelIsThePlayers();
		const BoardMove hint = *bestMove();
		swipe({hint.row, hint.column}, {hint.to_row, hint.to_column});
		EXPECT_EQ(PGameData.combat->step, 1);
		EXPECT_FALSE(checkIsRookieStep());
	}
}

TEST_F(LessonTest, TheDarkAndTheLightOfALessonGoSoftly)
{
	constexpr Rect board{20, 120, 280, 200}, goals{70, 450, 160, 20}; // the last step has lifted the goals
	start(1043);
	follow();
	playQuickly(1.5);
	double dark = lightOf(board, folder / "board.png");
	const double dim = dark, lit = lightOf(goals, folder / "goals.png");
	touchBegan(0, {160, 240});
	EXPECT_FALSE(checkIsRookieStep());
	for (int frame = 0; frame < 15; ++frame)
	{
		const double now = lightOf(board, folder / "board.png");
		EXPECT_NEAR(now, dark, 0.25 * dim) << frame;
		EXPECT_NEAR(lightOf(goals, folder / "goals.png"), lit, 0.02 * lit) << frame;
		dark = now;
		playFrame(frame_seconds);
	}
	EXPECT_GT(dark, 1.8 * dim);
}

TEST_F(LessonTest, ThePlayerMovesWhileALessonStillFades)
{
	start(1043);
	follow();
	playQuickly(1.5);
	tap({160, 240});
	const BoardMove hint = *bestMove();
	swipe({hint.row, hint.column}, {hint.to_row, hint.to_column});
	EXPECT_EQ(PGameData.combat->step, 1);
}

TEST_F(LessonTest, NothingStaysOfALessonThatIsBrokenOff)
{
	open(1007);
	const std::size_t parts = gui17_Table.gameLayer->children().size();
	for (int strokes = 0; strokes <= 4; ++strokes)
		for (const bool by_retry : {true, false})
		{
			SCOPED_TRACE(testing::Message() << strokes << (by_retry ? " retry" : " left"));
			start(1001);
			for (int i = 0; i < strokes; ++i)
				follow();
			playQuickly(strokes == 2 ? 0.2 : strokes == 4 ? 0.05 : 8); // at 4 it is over, and fades
			if (!by_retry)
			{
				replaceScene(makeNode());
				playQuickly(1);
			}
			open(1007);
			expectLevelIsThePlayers();
			EXPECT_EQ(gui17_Table.gameLayer->children().size(), parts);
		}
}

TEST_F(LessonTest, AStepThatNeverComesLocksNoLevel)
{
	start(1001);
	follow();
	SetRookieStep2("nowhere");
	swipe({6, 2}, {6, 3});
	EXPECT_FALSE(checkIsRookieStep());
}

TEST_F(LessonTest, TheClockWaitsForItsLessonAndForNoOther)
{
	start(1021);
	playQuickly(30);
	EXPECT_EQ(PGameData.gameState, PGameStateTypeGameStart);
	follow();
	playQuickly(5);
	EXPECT_EQ(PGameData.gameState, PGameStateTypeGamePlaying);

	start(1021);
	SetRookieStep2("nowhere");
	playQuickly(12);
	EXPECT_EQ(PGameData.gameState, PGameStateTypeGamePlaying);
}

TEST_F(LessonTest, ALessonSeenToItsEndComesWithoutItsSwipes)
{
	const auto swipesOf = [](int level)
	{
		start(level);
		for (int strokes = 0; strokes < strokes_at_most && follow();)
			++strokes;
		EXPECT_TRUE(isLastStep(currRookieStep())) << "it ends before " << currRookieStep();
		expectLevelIsThePlayers();
		return PGameData.combat->step;
	};
	for (const auto& [level, swipes] : {std::pair{1025, 1}, {1039, 1}, {1057, 2}, {1121, 3}})
	{
		SCOPED_TRACE(level);
		start(level);
		follow(); // broken off: that does not count
		playQuickly(10);
		EXPECT_EQ(swipesOf(level), swipes);
		EXPECT_EQ(swipesOf(level), 0);
	}
}

TEST_F(LessonTest, AFreeBoosterIsExplainedOnceAndOnlyToWhoTookIt)
{
	for (const auto& [chosen, explained] : {std::pair{false, false}, {true, true}, {true, false}})
	{
		gui27_Table.tools[0].choose = chosen;
		start(1010);
		playQuickly(8);
		EXPECT_EQ(checkIsRookieStep(), explained);
	}
}

TEST_F(LessonTest, TheRoadsLessonWaitsUntilTheGoalsHaveBeenShown)
{
	start(10002);
	playQuickly(1.5); // the crabs have walked in
	ASSERT_TRUE(gui17_Table.gui17_31Node);
	EXPECT_FALSE(checkIsRookieStep());
	playQuickly(3);
	EXPECT_TRUE(checkIsRookieStep());
}

TEST_F(LessonTest, TheRoadBossIsWeakOnlyOnTheFirstWeekend)
{
	start(10002);
	playQuickly(15);
	EXPECT_EQ(PGameData.SWMonster->blood, 1);

	g_client.player->mCooldownMgr.AddCoolDownInfo(COOL_ROOKIE_WEEKACT, COOLDOWN_INFI);
	start(10002);
	playQuickly(15);
	EXPECT_FALSE(checkIsRookieStep());
	EXPECT_GT(PGameData.SWMonster->blood, 1);
}

TEST_F(LessonTest, ABoosterIsGivenAtEveryStartAndThePlayersOwnAreSpared)
{
	constexpr int owned = 5;
	for (const auto& [level, kind, given] : {std::tuple{1011, pItemTypePowerMagic, 2},
			 {1011, pItemTypePowerMagic, 2}, {1018, pItemTypeMagic, 1}, {1027, pItemTypeFresh, 2}})
	{
		SCOPED_TRACE(level);
		const int item = first_booster_item + kind;
		if (getItemCount(item) == 0)
			own(item, owned);
		start(level);
		playQuickly(8);
		EXPECT_EQ(getTempItemCount(item), given);
		while (follow())
			ASSERT_LT(PGameData.items.at(item).UseNumber, 2);
		EXPECT_EQ(getTempItemCount(item), given - 1);
		EXPECT_EQ(getItemCount(item) - getTempItemCount(item), owned);
		EXPECT_TRUE(canBePressed(*PGameData.items.at(item).node->member<Button>("button")));
	}
}

TEST_F(LessonTest, WhatIsToBePressedSwellsUntilTheStepIsOver)
{
	for (const bool pressed : {true, false})
	{
		start(1014);
		playQuickly(8);
		const Handle<Node> booster = PGameData.items.at(hammer_item).node;
		Button& press = *booster->member<Button>("button");
		float largest = 0, smallest = 2;
		for (double seconds = 0; seconds < 2; seconds += 0.1)
		{
			playQuickly(0.1);
			largest = std::max(largest, booster->scale.x);
			smallest = std::min(smallest, booster->scale.x);
		}
		EXPECT_NEAR(largest, 1.1f, 0.02f);
		EXPECT_NEAR(smallest, 1.0f, 0.02f);
		playQuickly(0.3);
		pressed ? tap(middleOnScreen(press)) : endGuide();
		EXPECT_EQ(booster->scale, (Point{1, 1}));
		playQuickly(1);
		EXPECT_EQ(booster->scale, (Point{1, 1}));
		EXPECT_EQ(press.squash, (Point{1, 1})) << "the press has let it go";
	}
}

TEST_F(LessonTest, ABoostersLessonThatWasBrokenOffAsksForNoTarget)
{
	start(1014);
	playQuickly(8);
	endGuide();
	tap(*cellOnScreen(4, 4));
	expectLevelIsThePlayers();
}

TEST_F(LessonTest, TheHammerIsRecalledOnlyFourMovesBeforeTheEndAndToWhoHoldsOneForThisLevel)
{
	constexpr int hammer_for_one_level = first_booster_item + pItemTypeHammer + 100;
	open(1022);
	const auto isRecalledWith = [](int moves_left)
	{
		PGameData.combat->step = *PGameData.gateStep - moves_left;
		RookieGuider2("1406", Lesson::force);
		return checkIsRookieStep();
	};
	EXPECT_FALSE(isRecalledWith(4));
	g_client.player->mPackageMgr.addTempItem(hammer_for_one_level, 1);
	EXPECT_FALSE(isRecalledWith(5));
	EXPECT_TRUE(isRecalledWith(4));
	EXPECT_TRUE(follow());
	EXPECT_FALSE(checkIsRookieStep());
}
