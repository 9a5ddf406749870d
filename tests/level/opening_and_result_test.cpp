// What a level shows before its first move and after its last.
#include "level/level_fixture.h"
#include "runtime/battle_table.h"
#include "runtime/texts.h"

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

TEST_F(LevelTest, AnAttemptThatHasEndedIsNotGivenUpAgain)
{
	g_client.player->mMapMgr.addMap(1001);
	open(1001);
	PgameEnd(false); // with moves left
	playQuickly(4);
	const QueueRecord& queue = g_client.player->mPacketCache.unit;
	const std::int64_t booked = queue.max;
	for (const char* handler : {"XCmenuhomepageSelector28_10", "XCmenuhomepageSelector27_05"})
	{
		ASSERT_TRUE(button(handler));
		button(handler)->tap();
		playQuickly(2);
	}
	EXPECT_FALSE(PGameData.gameEnd);
	EXPECT_EQ(queue.max, booked + 1) << "the new start alone";
}
