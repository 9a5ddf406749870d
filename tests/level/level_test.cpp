// A level as its player meets it: the real game without a window, and a finger.
#include "board/attempt.h"
#include "board/board.h"
#include "board/game.h"
#include "engine/frame_loop.h"
#include "engine/settings.h"
#include "engine/touch.h"
#include "engine/widgets.h"
#include "game.h"
#include "level/belongings.h"
#include "own_folder.h"
#include "player/client.h"
#include "player/player.h"
#include "runtime/battle_table.h"
#include "runtime/reports.h"
#include "runtime/screens.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace
{
constexpr double frame = 1.0 / 60;
constexpr int hammer = first_booster_item + pItemTypeHammer;
constexpr int extra_moves = first_booster_item + pItemTypeAddStep;
constexpr int level_with_hammer = 1014;

struct LevelTest : testing::Test
{
	LevelTest()
	{
		openGame({.data = folder, .server = "", .offline = true, .debug = false});
		playQuickly(5);
	}
	~LevelTest() override
	{
		abandonGame();
		std::filesystem::remove_all(folder);
	}

	static void open(int level)
	{
		startLevel(level);
		playQuickly(8);
		ASSERT_EQ(PGameData.gameState, PGameStateTypeGamePlaying);
	}

	static void own(int item, int count)
	{
		g_client.player->mPackageMgr.addItem(item, count);
		if (PGameData.combat)
			reSetViewItemCount(item);
	}

	static void tap(Point at)
	{
		touchBegan(0, at);
		playFrame(frame);
		touchEnded(0, at);
		playFrame(frame);
	}

	static void tapBooster(int item)
	{
		const Button* button = PGameData.items.at(item).node->member<Button>("button");
		tap(middleOnScreen(*button));
	}

	static Button* button(std::string_view handler)
	{
		const std::vector<Button*> buttons = visibleButtons();
		const auto found = std::find_if(buttons.begin(), buttons.end(),
										[=](const Button* one) { return one->handler_name == handler; });
		return found == buttons.end() ? nullptr : *found;
	}

	static void useUpMoves()
	{
		PGameData.combat->step = *PGameData.gateStep - 1;
		const BoardMove move = *bestMove();
		tap(*cellOnScreen(move.row, move.column));
		tap(*cellOnScreen(move.to_row, move.to_column));
		playQuickly(12);
	}

	const std::filesystem::path folder = ownFolder("lotus_level");
};
}

TEST_F(LevelTest, ABoosterIsArmedPutBackAndSpentOnACell)
{
	open(level_with_hammer);
	own(hammer, 2);
	const int moves = PGameData.combat->step;

	tapBooster(hammer);
	EXPECT_EQ(PGameData.combat->useItemType, pItemTypeHammer);
	tapBooster(hammer);
	EXPECT_EQ(PGameData.combat->useItemType, 0) << "a second tap puts it back";
	EXPECT_EQ(getItemCount(hammer), 2);

	tapBooster(hammer);
	tap(*cellOnScreen(4, 4));
	playQuickly(6);
	EXPECT_EQ(getItemCount(hammer), 1);
	EXPECT_EQ(PGameData.items.at(hammer).UseNumber, 1);
	EXPECT_EQ(PGameData.combat->step, moves) << "it costs no move";
	EXPECT_TRUE(PVECheckCanTouch());
}

TEST_F(LevelTest, ExtraMovesAreTakenFromStockUntilTheLevelAllowsNoMore)
{
	open(level_with_hammer);
	own(extra_moves, 9);
	const int allowed = itemUseLimit(extra_moves);
	ASSERT_GT(allowed, 0);
	for (int use = 1; use <= allowed; ++use)
	{
		const int moves = *PGameData.gateStep;
		useUpMoves();
		Button* more = button("XCmenuhomepageSelector17_16");
		ASSERT_TRUE(more) << "the offer stands, use " << use;
		tap(middleOnScreen(*more));
		playQuickly(2);
		EXPECT_EQ(*PGameData.gateStep, moves + 5);
		EXPECT_EQ(getItemCount(extra_moves), 9 - use);
		EXPECT_FALSE(button("XCmenuhomepageSelector17_16"));
		EXPECT_TRUE(PVECheckCanTouch());
	}
	setSetting("continuityTen", 4);
	useUpMoves();
	EXPECT_TRUE(PGameData.gameEnd) << "without another offer";
	EXPECT_EQ(PGameData.PVEScore, 0);
	EXPECT_EQ(settingNumber("continuityTen"), 0);
	EXPECT_TRUE(button("XCmenuhomepageSelector28_10"));
}

TEST_F(LevelTest, GoldBuysMovesOnceAndOnlyWhenThereIsEnough)
{
	BasicRecord& purse = g_client.player->mBasicInfo.unit;
	const int price = inLevelPrice(extra_moves);
	ASSERT_GT(price, 0);
	open(level_with_hammer);
	purse.Gold = price - 1;
	const int moves = *PGameData.gateStep;
	useUpMoves();
	const Point more = middleOnScreen(*button("XCmenuhomepageSelector17_16"));
	tap(more);
	playQuickly(2);
	EXPECT_EQ(purse.Gold, price - 1);
	EXPECT_EQ(*PGameData.gateStep, moves);

	purse.Gold = 2 * price;
	tap(more);
	tap(more);
	playQuickly(2);
	EXPECT_EQ(purse.Gold, price);
	EXPECT_EQ(*PGameData.gateStep, moves + 5);
	EXPECT_TRUE(PVECheckCanTouch());
}
