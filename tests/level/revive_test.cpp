// The offer at the road's lost heart: what it costs, and how the run goes on or ends.
#include "board/level.h"
#include "level/level_fixture.h"
#include "level/result_screen.h"

namespace
{
constexpr int short_road = 1155;

struct ReviveTest : LevelTest
{
	static void playUntilAsked()
	{
		for (int look = 0; look < 100 && !button("revive.pay"); ++look)
		{
			if (const std::optional<BoardMove> move = PVECheckCanTouch() ? bestMove() : std::nullopt)
			{
				tap(*cellOnScreen(move->row, move->column));
				tap(*cellOnScreen(move->to_row, move->to_column));
			}
			playQuickly(2);
		}
		ASSERT_TRUE(button("revive.pay"));
		playQuickly(1);
	}
};
}

TEST_F(ReviveTest, FortyGoldBuyHalfTheRoadBackAndGivingUpWins)
{
	useLevel(readLevelFile("tests/play/obstacles/road_1155.json", short_road));
	open(short_road);
	basicInfo& purse = g_client.player->mBasicInfo;
	purse.addGold(79 - purse.unit.Gold);
	ASSERT_NO_FATAL_FAILURE(playUntilAsked());
	const int coins = PGameData.pCRecords.front().Index;
	const Point place = middleOnScreen(*button("revive.pay"));
	purse.addGold(40);
	tap(place);
	tap(place);
	playQuickly(1.3);
	EXPECT_EQ(purse.unit.Gold, 79) << "paid once";
	EXPECT_EQ(std::ranges::count_if(
				  all_cells, [](Cell cell) { return PGameData.combat->cells[cell].subType != 0; }),
		6);
	EXPECT_EQ(PGameData.pCRecords.front().Index, coins + 20);
	EXPECT_EQ(PGameData.SWMonster->coinCount, coins + 20 + PGameData.SWMonster->blood)
		<< "its target moves on";

	purse.addGold(-40);
	ASSERT_NO_FATAL_FAILURE(playUntilAsked());
	EXPECT_FALSE(purse.buyReliveTimes());
	EXPECT_EQ(purse.unit.Gold, 39);
	press("revive.give_up");
	playQuickly(5);
	EXPECT_TRUE(PGameData.won);
	EXPECT_TRUE(isResultShown());
}
