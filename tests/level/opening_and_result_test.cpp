// What a level shows before its first move and after its last.
#include "board_view/pieces.h"
#include "level/level_fixture.h"
#include "light.h"
#include "rules/define.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/battle_table.h"
#include "runtime/state/map_table.h"
#include "runtime/text/texts.h"

#include <nlohmann/json.hpp>

TEST_F(LevelTest, ATouchAnywhereCutsTheGoalIntroShort)
{
	for (const Point at : {Point{160, 462}, {24, 460}, {160, 240}, {60, 24}})
	{
		startLevel(1002);
		playQuickly(0.5);
		ASSERT_FALSE(gui17_Table.isOnTouch);
		tap(at);
		EXPECT_TRUE(gui17_Table.isOnTouch) << at.x << ", " << at.y;
	}
}

TEST_F(LevelTest, NoBrightRiverFlashesUpBetweenTheMapsPanelAndTheGoals)
{
	constexpr Rect shore{0, 60, 320, 40};
	goToMap(MIN_MAPID);
	playQuickly(2);
	popUpGateWayView(MIN_MAPID, *gui27_Table.gameLayer);
	playQuickly(1);
	startLevelFrom(gui27_Table.moduleLayer, MIN_MAPID);
	playQuickly(0.01);
	const double at_first = lightOf(shore, folder / "shore.png");
	playQuickly(1);
	EXPECT_LT(at_first, lightOf(shore, folder / "shore.png"));
}

TEST_F(LevelTest, TheBoardLiesWhereTheMapSays)
{
	const auto behindTheBoard = []
	{
		std::string frames;
		for (const char* member : {"background", "backdrop", "banks"})
			frames += gui17_Table.gameLayer->member<Sprite>(member)->frame() + " ";
		return frames;
	};
	const std::pair<int, const char*> places[] = {{1001, "B11 B11_1 Banks_01 "},
		{1041, "B12 B12_1 Banks_03 "}, {weekday_level, "B20 B20_1  "}, {1370, "B11 B15_1 Banks_19 "},
		{weekend_level, "B11 B11_1 Banks_lake "}, {1040, "B11 B11_1 Banks_02 "}};
	for (const auto& [level, frames] : places)
	{
		goToMap(MIN_MAPID);
		playQuickly(2);
		startLevel(level);
		playQuickly(0.1);
		EXPECT_EQ(behindTheBoard(), frames) << level;
	}
	startLevel(1041); // on the same screen, as after a skipped level
	EXPECT_EQ(behindTheBoard(), "B11 B11_1 Banks_03 ");
}

TEST_F(LevelTest, AllPiecesAreInSightOnceALevelHasOpened)
{
	for (const int level : {1045, 1120, 1311, weekend_level})
	{
		open(level);
		for (const Cell place : all_cells)
			if (const Node* piece = PGameData.combat->cells[place].node.get())
			{
				EXPECT_EQ(piece->visible, !isBuried(PGameData.combat->buffData, place))
					<< level << ", " << place.key();
				EXPECT_EQ(piece->opacity, 1) << level << ", " << place.key();
				EXPECT_EQ(piece->squash, (Point{1, 1})) << level << ", " << place.key();
			}
	}
}

TEST_F(LevelTest, ALostScoreLevelSaysHowFarItWas)
{
	open(1005);
	PGameData.pCRecords.front().value = 5000;
	gui17_RefreshScore(1230);
	PgameEnd(false);
	playQuickly(4);
	const auto texts = screenReport()["texts"];
	EXPECT_EQ(std::count(texts.begin(), texts.end(), text(2181) + "1,230" + text(2182) + "3,770"), 1)
		<< texts;
}

TEST_F(LevelTest, ALevelEndedByARunawayNamesItOnce)
{
	constexpr int lantern_got_away = 4382;
	const auto isTold = []
	{
		const auto texts = screenReport()["texts"];
		return std::count(texts.begin(), texts.end(), text(lantern_got_away)) == 1;
	};
	for (const Runaway runaway : {Runaway::sky_lantern, Runaway::none})
	{
		open(1002);
		PgameEnd(false, runaway);
		PgameEnd(false, Runaway::rabbit); // too late
		playQuickly(4);
		EXPECT_EQ(isTold(), runaway == Runaway::sky_lantern);
	}
}

TEST_F(LevelTest, TheBoardLeavesWithItsLevelAndIsWholeInTheNextOne)
{
	const auto effects = {&gui17_Table.gameFightViewLayer, &gui17_Table.gameFightViewLayer1};
	open(1002);
	const Point place = *cellOnScreen(8, 1);
	for (const double then :
		{0.35, 0.5, 0.68, 4.0}) // the next level begins as the old one fades, falls, is gone
	{
		SCOPED_TRACE(then);
		PgameEnd(false);
		playQuickly(then);
		if (then == 0.68)
			EXPECT_LT(cellOnScreen(8, 1)->y, 0) << "out of the screen before the result comes";
		open(1002);
		EXPECT_EQ(*cellOnScreen(8, 1), place);
		for (const Handle<Node>* layer : effects)
			EXPECT_EQ((*layer)->opacity, 1);
	}
}

TEST_F(LevelTest, AnAttemptThatHasEndedIsNotGivenUpAgain)
{
	g_client.player->mMapMgr.addMap(1001);
	open(1001);
	PgameEnd(false); // with moves left
	playQuickly(4);
	const QueueRecord& queue = g_client.player->mPacketCache.unit;
	const std::int64_t booked = queue.max;
	for (const char* name : {"result.play_again", "level_panel.play"})
	{
		press(name);
		playQuickly(2);
	}
	EXPECT_FALSE(PGameData.gameEnd);
	EXPECT_EQ(queue.max, booked + 1) << "the new start alone";
}

TEST_F(LevelTest, TheGoalsAndTheStarsGiveWayToTheFreeMovesOfTheMonsterRoad)
{
	constexpr float half_a_plate = 25;
	open(10002);
	const Node& bar = *gui17_Table.clockNode2->parent();
	const Node& goals = *bar.member("goal_plate");
	const float whole_width = goals.size.width;
	const float edge = gui17_Table.clockNode2->position.x - half_a_plate;
	setlastGameStep2(1, true);
	EXPECT_LE(goals.position.x + goals.size.width, edge);
	EXPECT_LE(gui17_Table.star3->positionIn(bar).x, edge);
	setlastGameStep2(0, true);
	EXPECT_EQ(goals.size.width, whole_width);
	setlastGameStep2(8, false);
	EXPECT_NE(gui17_Table.clockNode2->timelinePlaying(), "timeline3") << "eight moves are no reason to hurry";
}
