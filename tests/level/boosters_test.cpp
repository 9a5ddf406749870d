// Boosters in play, and the offer of more moves: what they cost, and when there is no more.
#include "board/board.h"
#include "board/level.h"
#include "board/obstacles/rabbit.h"
#include "board/picture.h"
#include "engine/scene/list_view.h"
#include "engine/settings.h"
#include "level/battle_screen.h"
#include "level/booster_bar.h"
#include "level/level_fixture.h"
#include "rules/calendar.h"
#include "rules/cooldown_ids.h"
#include "rules/define.h"
#include "runtime/state/battle_table.h"
#include "runtime/ui/back_key.h"
#include "runtime/ui/popup.h"

namespace
{
constexpr int hammer = first_booster_item + pItemTypeHammer;
constexpr int extra_moves = first_booster_item + pItemTypeAddStep;
constexpr int level_with_hammer = 1014;

struct BoosterTest : LevelTest
{
	static void useUpMoves()
	{
		PGameData.combat->step = *PGameData.gateStep - 1;
		const BoardMove move = *bestMove();
		tap(*cellOnScreen(move.row, move.column));
		tap(*cellOnScreen(move.to_row, move.to_column));
		playQuickly(12);
	}

	// Presses a booster and pulls it along the bar.
	static void dragFrom(int item, float distance)
	{
		constexpr int steps = 10;
		const Point start = middleOnScreen(*PGameData.items.at(item).node->member<Button>("button"));
		touchBegan(0, start);
		for (int i = 1; i <= steps; ++i)
		{
			touchMoved(0, start + Point{distance * static_cast<float>(i) / steps, 0});
			playFrame(1.0 / 60);
		}
		touchEnded(0, start + Point{distance, 0});
		playQuickly(2);
	}
};
}

TEST_F(BoosterTest, ABoosterIsArmedPutBackAndSpentOnACell)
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

TEST_F(BoosterTest, NoSecondBoosterIsTakenWhileOneIsOnItsWay)
{
	constexpr int reshuffle = first_booster_item + pItemTypeFresh;
	constexpr int wand = first_booster_item + pItemTypeMagic;
	constexpr int level_with_wand = 1019;
	own(reshuffle, 1);
	for (const int first : {hammer, wand})
	{
		open(level_with_wand);
		own(first, 1);
		tapBooster(first);
		tap(*cellOnScreen(4, 4));
		playQuickly(0.3);
		tapBooster(reshuffle);
		playQuickly(8);
		EXPECT_EQ(getItemCount(first), 0);
		EXPECT_EQ(getItemCount(reshuffle), 1);
	}
}

// After the booster, the chosen cell may hold another piece: the next tap chooses anew and swaps nothing.
TEST_F(BoosterTest, APieceThatWasChosenBeforeABoosterIsChosenNoMore)
{
	constexpr int level_with_both = 1019;
	for (const int item : {hammer, first_booster_item + pItemTypeFresh})
	{
		open(level_with_both);
		own(item, 1);
		tap(*cellOnScreen(4, 4));
		tapBooster(item);
		tap(*cellOnScreen(2, 4));
		playQuickly(8);
		ASSERT_EQ(getItemCount(item), 0);
		tap(*cellOnScreen(4, 5));
		EXPECT_FALSE(PGameData.fingerMoving) << item;
	}
}

TEST_F(BoosterTest, ARabbitCountsOnceWhenItGoesAndItsCounterSaysSo)
{
	const struct
	{
		const char* what;
		const char* board; // the rabbit is the third piece of the lowest row
		Cell from, to;
		bool frozen;
		int counted;
	} cases[] = {
		{"only its cover breaks", "- 1\n1 2 1", {2, 2}, {1, 2}, true, 0},
		{"it becomes a stripe", "1 1 2 1\n- - 1", {1, 3}, {2, 3}, false, 1},
	};
	for (const auto& c : cases)
	{
		SCOPED_TRACE(c.what);
		MapRecord level = picture::plainLevel();
		level.passCondition[0] = MapCondition(1025)->passCondition[0];
		level.passCondition[0].num = 77;
		picture::draw(level, c.board);
		level.pBuffData[13] = {{pTYPE_Element_Rabbit, Rabbit{}}};
		if (c.frozen)
			level.pBuffData[13].push_back({pBuffer_TYPE_Freeze});
		useLevel(std::move(level));
		open(picture::test_level);
		tap(*cellOnScreen(c.from.row, c.from.col));
		tap(*cellOnScreen(c.to.row, c.to.col));
		playQuickly(8);
		ASSERT_EQ(PGameData.combat->step, 1);
		const GoalRecord& goal = PGameData.pCRecords[0];
		EXPECT_EQ(goal.Index, c.counted);
		EXPECT_EQ(goal.node->member<Label>("count")->text(), std::to_string(77 - c.counted));
	}
}

TEST_F(BoosterTest, APieceGivesTheBoosterThatItHolds)
{
	constexpr int reshuffle = first_booster_item + pItemTypeFresh;
	MapRecord level = *MapCondition(level_with_hammer);
	level.id = 1100;
	level.pBuffData.clear();
	level.InitMatix = {{12, 4}, {23, 4}};
	level.tempItemData[11] = {.value = 4, .itemID = reshuffle};
	useLevel(std::move(level));
	open(1100);
	tap(*cellOnScreen(2, 3));
	tap(*cellOnScreen(1, 3));
	playQuickly(6);
	EXPECT_EQ(getTempItemCount(reshuffle), 1);
	EXPECT_TRUE(PGameData.items.contains(reshuffle)) << "it has a cell in the bar";
}

TEST_F(BoosterTest, ExtraMovesAreTakenFromStockUntilTheLevelAllowsNoMore)
{
	open(level_with_hammer);
	own(extra_moves, 9);
	const int allowed = itemUseLimit(extra_moves);
	ASSERT_GT(allowed, 0);
	for (int use = 1; use <= allowed; ++use)
	{
		const int moves = *PGameData.gateStep;
		useUpMoves();
		Button* more = button("level.play_on");
		ASSERT_TRUE(more) << "the offer stands, use " << use;
		tap(middleOnScreen(*more));
		playQuickly(0.3f);
		EXPECT_EQ(rootLayer()->children().back()->name, "Gui17_41") << "they fly over the offer";
		playQuickly(2);
		EXPECT_EQ(*PGameData.gateStep, moves + 5);
		EXPECT_EQ(getItemCount(extra_moves), 9 - use);
		EXPECT_FALSE(button("level.play_on"));
		EXPECT_TRUE(PVECheckCanTouch());
	}
	setSetting("continuityTen", 4);
	useUpMoves();
	EXPECT_TRUE(PGameData.gameEnd) << "without another offer";
	EXPECT_EQ(PGameData.PVEScore, 0);
	EXPECT_EQ(settingNumber("continuityTen"), 0);
	EXPECT_TRUE(button("result.play_again"));
}

TEST_F(BoosterTest, GoldBuysMovesOnceAndOnlyWhenThereIsEnough)
{
	BasicRecord& purse = g_client.player->mBasicInfo.unit;
	const int price = inLevelPrice(extra_moves);
	ASSERT_GT(price, 0);
	open(level_with_hammer);
	purse.Gold = price - 1;
	const int moves = *PGameData.gateStep;
	useUpMoves();
	const Point more = middleOnScreen(*button("level.play_on"));
	tap(more);
	playQuickly(2);
	EXPECT_EQ(purse.Gold, price - 1);
	EXPECT_EQ(*PGameData.gateStep, moves);

	press("currency_store.close"); // the store has opened
	playQuickly(0.5);
	purse.Gold = 2 * price;
	tap(more);
	tap(more);
	playQuickly(2);
	EXPECT_EQ(purse.Gold, price);
	EXPECT_EQ(*PGameData.gateStep, moves + 5);
	EXPECT_TRUE(PVECheckCanTouch());
}

TEST_F(BoosterTest, TheWeeksBoostersChargeWhatClearsTheBoard)
{
	constexpr int charge_item = 110000012;
	MapRecord weekday = *MapCondition(level_with_hammer);
	weekday.id = MIN_ACTID;
	weekday.items = {hammer, first_booster_item + pItemTypeFresh, charge_item};
	useLevel(weekday);
	open(MIN_ACTID);
	own(hammer, 9);
	coolDownMgr& cooldowns = g_client.player->mCooldownMgr;
	const auto charge = [&] { return cooldowns.GetCoolDownInfoByID(COOL_ITEM_USE_NUM)->Flag1; };
	for (int use = 1; use <= 3; ++use)
	{
		tapBooster(hammer);
		tap(*cellOnScreen(4, 3 + use));
		playQuickly(8);
		EXPECT_EQ(charge(), use);
	}
	const Point cell = middleOnScreen(*button("level.energy_cell"));
	const int score = PGameData.PVEScore;
	tap(cell);
	playQuickly(6);
	EXPECT_EQ(PGameData.PVEScore, score) << "not full yet";

	cooldowns.GetCoolDownInfoByID(COOL_ITEM_USE_NUM)->Flag1 = 4;
	tap(*cellOnScreen(4, 4));
	tap(cell);
	EXPECT_EQ(gui17_Table.preNodeInfo, Cell{}) << "what was chosen goes with the board";
	EXPECT_FALSE(PVECheckCanTouch());
	playQuickly(20);
	EXPECT_EQ(charge(), 0);
	EXPECT_GT(PGameData.PVEScore, score);
	EXPECT_TRUE(PVECheckCanTouch());
}

TEST_F(BoosterTest, BehindAPurchaseTheBackKeyAndTheHintsRestAndTheNextAttemptIsWithoutIt)
{
	constexpr int rounds_of_hints = 12; // seconds
	open(level_with_hammer);
	tapBooster(hammer);
	ASSERT_TRUE(isPopupOverBoard());
	for (int i = 0; i < 4 * rounds_of_hints; ++i)
	{
		OnKeyCodeBack();
		playQuickly(0.25);
		ASSERT_EQ(PGameData.eliminateTipSet.size(), 0u);
		ASSERT_FALSE(gui17_Table.moduleLayer) << "the pause menu";
	}
	open(level_with_hammer);
	EXPECT_FALSE(isPopupOverBoard());
}

TEST_F(BoosterTest, AFingerMovesTheBarOfTheWeekToItsHiddenBoosters)
{
	constexpr int last_of_the_week = first_booster_item + pItemTypeForeceChange;
	ASSERT_TRUE(playLevelRecord("tests/play/levels/weekday_10001.json"));
	playQuickly(8);
	for (const int item : {hammer, last_of_the_week, extra_moves})
		own(item, 2);

	tapBooster(last_of_the_week);
	EXPECT_EQ(PGameData.combat->useItemType, 0) << "it lies beyond the end of the bar";
	dragFrom(hammer, -80);
	EXPECT_EQ(PGameData.combat->useItemType, 0) << "a drag is no tap";
	tapBooster(last_of_the_week);
	EXPECT_EQ(PGameData.combat->useItemType, pItemTypeForeceChange);
	tapBooster(last_of_the_week);

	dragFrom(hammer, 160);
	const float offset = gui17_Table.tableView->offset();
	const int moves = *PGameData.gateStep;
	tapBooster(extra_moves);
	playQuickly(3);
	EXPECT_EQ(*PGameData.gateStep, moves + 5);
	EXPECT_EQ(gui17_Table.tableView->offset(), offset) << "it stays where the player put it";
}

TEST_F(BoosterTest, TheBarOfOtherLevelsMovesByItselfToTheExtraMovesThatItRecommends)
{
	open(level_with_hammer);
	own(hammer, 1);
	own(extra_moves, 1);
	const float rest = gui17_Table.tableView->offset();
	dragFrom(hammer, 80);
	EXPECT_EQ(gui17_Table.tableView->offset(), rest);
	tapBooster(extra_moves);
	EXPECT_EQ(getItemCount(extra_moves), 1) << "hidden";

	showPVERecommendAddStepTips([] {});
	playQuickly(0.8);
	EXPECT_EQ(gui17_Table.tableView->offset(), 0);
	tapBooster(extra_moves);
	playQuickly(3);
	EXPECT_EQ(getItemCount(extra_moves), 0);
	EXPECT_EQ(gui17_Table.tableView->offset(), rest);
}

TEST_F(BoosterTest, WhatTheBarSlidesUnderTheFingerIsNotTakenUntilThePlayerHasSeenIt)
{
	ASSERT_TRUE(playLevelRecord("tests/play/levels/weekday_10001.json"));
	playQuickly(8);
	own(hammer, 1);
	g_client.player->mCooldownMgr.AddCoolDownInfo(COOL_ITEM_USE_NUM, COOLDOWN_INFI).second->Flag1 = 4;
	const Button* booster = PGameData.items.at(hammer).node->member<Button>("button");
	const Button* charge = button("level.energy_cell");

	touchBegan(0, middleOnScreen(*booster));
	showPVERecommendAddStepTips([] {});
	playQuickly(1);
	touchEnded(0, middleOnScreen(*booster));
	EXPECT_EQ(PGameData.combat->useItemType, 0) << "the finger was there before";
	playQuickly(0.1);

	showExtraMovesCell(false);
	for (const double seconds : {0.1, 0.2, 0.2})
	{
		playQuickly(seconds);
		tapBooster(hammer);
		tap(middleOnScreen(*charge));
		EXPECT_EQ(PGameData.combat->useItemType, 0);
		EXPECT_TRUE(PVECheckCanTouch()) << "the charge would clear the board";
	}
	playQuickly(0.1);
	tap(middleOnScreen(*charge));
	EXPECT_TRUE(PVECheckCanTouch()) << "the first click was ignored, and makes the player press again";
	tap(middleOnScreen(*charge));
	EXPECT_FALSE(PVECheckCanTouch());
}

TEST_F(BoosterTest, TheEmptyCellOfExtraMovesShowsAPlusInPlaceOfItsPrice)
{
	open(level_with_hammer);
	const Node& cell = *PGameData.items.at(extra_moves).node;
	EXPECT_EQ(cell.member<Label>("count")->text(), "+");
	EXPECT_TRUE(cell.member("owned")->visible && !cell.member("price")->visible);
	EXPECT_TRUE(PGameData.items.at(hammer).node->member("price")->visible);
	own(extra_moves, 2);
	EXPECT_EQ(cell.member<Label>("count")->text(), "2");
}

TEST_F(BoosterTest, TheBarCountsWhatComesDuringTheLevelAndNotWhatItsEndBrings)
{
	open(level_with_hammer);
	packageMgr& bag = g_client.player->mPackageMgr;
	const auto count = [] { return PGameData.items.at(hammer).node->member<Label>("count")->text(); };
	const auto receive = [&bag]
	{
		bag.addItem(hammer, 3);
		bag.UpdateToFile();
		playQuickly(0.3);
	};
	receive(); // bought on the map, and confirmed only now
	EXPECT_EQ(count(), "3");
	PGameData.gameEnd = true;
	receive();
	EXPECT_EQ(count(), "3");
}

// When a copy lapses, no data changes: neither the booster bar nor the offer is told.
TEST_F(BoosterTest, NobodyPaysForACopyThatHasLapsedWhileItWasShown)
{
	constexpr double hour = 3600;
	const auto lent = static_cast<double>(localTime(2026, 3, 3, 10));
	setWallTime(lent);
	own(hammer + one_day_copy, 1);
	setWallTime(lent + hour);
	own(extra_moves + one_day_copy, 1);
	BasicRecord& purse = g_client.player->mBasicInfo.unit;
	purse.Gold = 500;

	setWallTime(lent + 24 * hour - 60);
	open(level_with_hammer);
	const Node& cell = *PGameData.items.at(hammer).node;
	setWallTime(lent + 24 * hour + 1);
	playQuickly(0.3);
	ASSERT_FALSE(cell.member("price")->visible);
	tapBooster(hammer);
	EXPECT_TRUE(cell.member("price")->visible);
	playQuickly(0.6);
	press("booster_offer.close");

	useUpMoves();
	Button& go_on = *button("level.play_on");
	setWallTime(lent + 25 * hour + 1);
	playQuickly(1); // the button costs something now, and rests if the last swap was made under it
	ASSERT_FALSE(go_on.member("price")->visible);
	for (int press = 1; press <= 3; ++press)
	{
		tap(middleOnScreen(go_on));
		EXPECT_TRUE(go_on.member("price")->visible);
		playQuickly(0.3);
	}
	EXPECT_EQ(purse.Gold, 500);
	playQuickly(0.5);
	tap(middleOnScreen(go_on));
	playQuickly(2);
	EXPECT_EQ(purse.Gold, 500 - inLevelPrice(extra_moves));
	useSystemClock();
}

TEST_F(BoosterTest, ACopyThatHasLapsedIsNotShownAsOwned)
{
	own(hammer + one_day_copy, 1);
	setWallTime(wallTime() + 25 * 3600);
	open(level_with_hammer);
	EXPECT_TRUE(PGameData.items.at(hammer).node->member("price")->visible);
	useSystemClock();
}
