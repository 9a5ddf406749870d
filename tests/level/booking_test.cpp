// What a level that is really played leaves behind elsewhere: on disk, in the purse, for medals and events.
#include "board/attempt.h"
#include "board/level.h"
#include "events/weekly_fixture.h"
#include "rules/levels/level_results.h"
#include "rules/shop/purchases.h"
#include "runtime/screens/level.h"
#include "runtime/state/setting_keys.h"
#include "runtime/text/formats.h"

namespace
{
struct BookingTest : WeeklyScreensTest
{
	static void begin(int level)
	{
		ASSERT_EQ(g_client.player->mMapMgr.PVEReadyGo({.level = level}), StartRefusal::none);
		startLevel(level);
		playQuickly(8);
	}

	// Ends with the result screen and its medals in sight. A score of 0 is a loss.
	static void finish(int level, int score)
	{
		begin(level);
		PGameData.useStep = 10; // no medal for few moves
		gui17_RefreshScore(score);
		PgameEnd(score > 0);
		playQuickly(8);
	}

	static void makeHintedMove()
	{
		const std::optional<BoardMove> move = bestMove();
		if (!move || boardReport()["busy"] == true)
			return;
		const Point to = *cellOnScreen(move->to_row, move->to_column);
		touchBegan(0, *cellOnScreen(move->row, move->column));
		touchMoved(0, to);
		touchEnded(0, to);
	}

	static std::int64_t coins() { return GetBasicInfo().unit.Money; }
};
}

TEST_F(BookingTest, AStarOutlivesACrashBeforeTheResult)
{
	begin(1001);
	for (int tenths = 0; tenths < 1200 && !(PGameData.PassCondition && PGameData.starsKept[0]); ++tenths)
	{
		makeHintedMove();
		playQuickly(0.1);
	}
	ASSERT_TRUE(PGameData.PassCondition);
	ASSERT_EQ(GetBasicInfo().getFirstMaxMapID(), 1001) << "the crash must come before the booking";
	abandonGame();
	startAndLogIn();
	EXPECT_EQ(GetBasicInfo().getFirstMaxMapID(), 1002);
	EXPECT_GT(GetBasicInfo().unit.StarCount, 0);
}

TEST_F(BookingTest, TheResultShowsWhatIsPaid)
{
	const struct
	{
		int score;
		bool member;
		std::vector<int> coins; // star by star; the level promises 500, 800 and 1200
		bool energy;            // from the second star on, and none in a free hour
	} attempts[] = {
		{200, false, {500}, false}, {350, false, {50, 800}, true}, {500, true, {75, 120, 1800}, false}};
	for (const auto& attempt : attempts)
	{
		SCOPED_TRACE(attempt.score);
		if (attempt.member)
		{
			onTheServer([](PlayerData& me) { beginVIP2(me.account, me.cooldowns, true, wallSeconds()); });
			addFreeHours(g_client.player->mCooldownMgr.units, 1, wallSeconds());
		}
		std::int64_t expected = coins();
		finish(1001, attempt.score);
		for (const int amount : attempt.coins)
		{
			EXPECT_TRUE(reads("+" + getCommaNumberString(amount))) << screenReport()["texts"];
			expected += amount;
		}
		EXPECT_EQ(coins(), expected);
		EXPECT_EQ(reads("+2"), attempt.energy) << screenReport()["texts"];
	}
}

TEST_F(BookingTest, TheTenthWinInARowEarnsItsMedalAndALossEndsTheRow)
{
	standAt(1013);
	setSetting(setting_key::wins_towards_ten, 8);
	finish(1012, 200);
	EXPECT_FALSE(isOpen("Gui28.2"));
	finish(1012, 200);
	EXPECT_TRUE(isOpen("Gui28.2"));
	EXPECT_EQ(settingNumber(setting_key::wins_towards_twenty), 2);
	for (const int score : {0, MapCondition(1012)->starCondition[0] - 1}) // the second has met the goal
	{
		setSetting(setting_key::wins_towards_twenty, 2);
		finish(1012, score);
		EXPECT_EQ(settingNumber(setting_key::wins_towards_twenty), 0) << score;
	}
}

// The treasure ship, the pack of extra moves and the hint to skip all go by this count.
TEST_F(BookingTest, LossesAtALevelAreCountedUntilItIsWon)
{
	standAt(1012);
	finish(1012, 0);
	finish(1012, 0);
	EXPECT_EQ(settingNumber(setting_key::failuresAt(1012)), 2);
	finish(1012, 200);
	EXPECT_EQ(settingNumber(setting_key::failuresAt(1012)), 0);
}

TEST_F(BookingTest, WhoKeepsLosingIsToldToSkipWhatCanBeSkipped)
{
	for (const int level : {1012, MAX_MAPID})
	{
		standAt(level);
		setSetting(setting_key::failuresAt(level), 3);
		finish(level, 0);
		EXPECT_EQ(isOpen("Gui24.5"), level < MAX_MAPID);
	}
}

TEST_F(BookingTest, TwoStartsEarnTheFreePlaysOfTheStarBattle)
{
	beOn(tuesday);
	standAt(1031);
	for (const int plays : {0, 2})
	{
		finish(1012, 0);
		enterMap();
		open(weekday_level);
		EXPECT_EQ(playsLeft(weekday_level), plays);
	}
}
