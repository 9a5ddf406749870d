// The ship lies where nobody plays, on every window.
#include "game_fixture.h"

#include "board/attempt.h"
#include "board/game.h"
#include "core/assets.h"
#include "engine/screen.h"
#include "runtime/screens/level.h"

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
			const Button* ship = pressable("XCMenu10_07");
			ASSERT_TRUE(ship);
			for (const int row : {1, 8})
				for (int column = 1; column <= 8; ++column)
					for (const float edge : {-17.0f, 0.0f, 17.0f})
						EXPECT_NE(touchOwnerAt(*cellOnScreen(row, column) + Point{0, edge}), ship)
							<< row << ' ' << column;
			for (const LayerPtr& lantern : PGameData.combat->buffData.all(pTYPE_Element_UFO))
				EXPECT_FALSE(ship->contains(lantern->node->toScreen()({0, 0})));
		}
}
