// The ship lies, and a boss walks, where nobody plays, on every window.
#include "game_fixture.h"

#include "board/attempt.h"
#include "board/game.h"
#include "board/obstacles/boss.h"
#include "board_view/finger.h"
#include "core/assets.h"
#include "engine/screen.h"
#include "rules/define.h"
#include "runtime/screens/level.h"
#include "runtime/state/battle_table.h"

struct TreasureShipTest : WholeGameTest
{
	const Screen before = screen();
	~TreasureShipTest() override { setScreen(before.width, before.height); }

	void sailIn(Screen window, int level) const
	{
		abandonGame();
		setScreen(window.width, window.height);
		startWithoutServer();
		ASSERT_TRUE(playLevelRecord(assetFile("levels/" + std::to_string(level) + ".json")));
		playQuickly(10);
		showAdsShipInGame();
		playQuickly(3);
	}
};

TEST_F(TreasureShipTest, ItTakesNoTouchFromACellAndStandsUnderNoStove)
{
	constexpr int with_boss = 10001, with_a_stove_near_the_corner = 1178;
	for (const Screen window : {Screen{640, 960}, Screen{640, 980}, Screen{600, 960}, Screen{450, 1000}})
		for (const int level : {with_boss, with_a_stove_near_the_corner})
		{
			SCOPED_TRACE(std::to_string(level) + " at " + std::to_string(window.width) + "x" +
				std::to_string(window.height));
			sailIn(window, level);
			const Button* ship = pressable("level.treasure_ship");
			ASSERT_TRUE(ship);
			for (const int row : {1, 8})
				for (int column = 1; column <= 8; ++column)
				{
					const Rect cell = touchArea({row, column});
					for (const float part : {0.02f, 0.5f, 0.98f})
						EXPECT_NE(touchOwnerAt(gui17_Table.gameViewLayer->toScreen()(
									  {cell.x + cell.width / 2, cell.y + cell.height * part})),
							ship)
							<< row << ' ' << column;
				}
			for (const LayerPtr& lantern : PGameData.combat->buffData.all(pTYPE_Element_UFO))
				EXPECT_FALSE(ship->contains(lantern->node->toScreen()({0, 0})));
		}
}

TEST_F(TreasureShipTest, ABossWalksAsHighAboveTheFacesAsInTheUsualWindow)
{
	const auto rowOfBoss = [this](Screen window)
	{
		sailIn(window, weekend_level);
		return bossPlace().row;
	};
	constexpr double about = 0.05;
	const double usual = rowOfBoss({640, 960});
	for (const Screen window : {Screen{600, 960}, Screen{480, 800}, Screen{450, 1000}})
		EXPECT_GT(rowOfBoss(window), usual - about) << window.width << 'x' << window.height;
}
