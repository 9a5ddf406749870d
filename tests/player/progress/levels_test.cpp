// What starting and ending a level does to the player.
#include "player/player_fixture.h"

#include "board/attempt.h"
#include "board/board.h"
#include "board/game.h"
#include "board/level.h"
#include "engine/settings.h"
#include "rules/cooldown_ids.h"
#include "rules/levels/lessons.h"
#include "runtime/player.h"

struct LevelsTest : PlayerTest
{
	LevelsTest()
	{
		openSettings(folder / "settings.json");
		for (int level = 1001; level <= 1041; ++level)
		{
			MapRecord record;
			record.id = level;
			record.gateStep = 20;
			record.starCondition = {100, 200, 300};
			record.awards[0] = {{"", "Money", 700}};
			record.awards[1] = {{"", "Power", 1}, {"", "Money", 800}};
			record.awards[2] = {{"", "Power", 2}, {"", "Money", 900}};
			useLevel(record);
		}
		start();
	}

	mapMgr& levels() { return player().mMapMgr; }
	void reach(std::int64_t level)
	{
		while (player().mBasicInfo.getFirstMaxMapID() < level)
			player().mBasicInfo.SetMaxMap(player().mBasicInfo.getFirstMaxMapID() + 1, true);
	}
	bool end(std::int64_t level, std::int64_t score)
	{
		return levels().UploadPVE({.level = level, .score = score, .time = wallSeconds()});
	}
	std::int64_t itemsOf(std::int64_t id) { return player().mPackageMgr.getItemCount(id); }
};

TEST_F(LevelsTest, AWinOpensTheNextLevelAndPaysForNewStarsOnly)
{
	EXPECT_FALSE(end(1001, 99)); // lost
	EXPECT_EQ(levels().getUnit(1001)->honorPve, 0);
	EXPECT_EQ(levels().getUnit(1001)->IsGetPve, 0);
	EXPECT_EQ(basic().Money, 0);

	EXPECT_TRUE(end(1001, 150));
	EXPECT_EQ(player().mBasicInfo.getFirstMaxMapID(), 1002);
	EXPECT_EQ(basic().RookieStep, 1001);
	EXPECT_EQ(basic().Money, 700);

	EXPECT_FALSE(end(1001, 300));
	EXPECT_EQ(basic().Money, 700 + 70 + 800 + 900);
	EXPECT_FALSE(end(1001, 200)); // worse: a tenth of the coins of the stars won again
	EXPECT_EQ(basic().Money, 2470 + 70 + 80);
	EXPECT_EQ(basic().StarCount, 3);
	EXPECT_EQ(levels().getUnit(1001)->honorPve, 3);

	player().mCooldownMgr.AddCoolDownInfo(COOL_EVENT_BUY_VIP2, COOLDOWN_INFI);
	basic().Money = 0;
	end(1001, 100);
	EXPECT_EQ(basic().Money, 105);
	EXPECT_EQ(player().mPacketCache.unit.max, 5);
}

TEST_F(LevelsTest, AGateHoldsThePlayerBackAndItsBlockGivesItsKey)
{
	reach(1040);
	for (const std::int64_t key : {1010, 1020, 1030})
		end(key, 100);
	EXPECT_EQ(itemsOf(120000001), 0);
	end(1040, 99); // its goal was met, with too few points for a star
	EXPECT_FALSE(end(1040, 100));
	EXPECT_EQ(player().mBasicInfo.getFirstMaxMapID(), 1040);
	EXPECT_EQ(itemsOf(120000001), 1);
	const CooldownRecord* wait = player().mCooldownMgr.GetCoolDownInfoByID(COOL_EVENT_TIMEUP_UNLOCK);
	ASSERT_TRUE(wait);
	EXPECT_EQ(wait->EndTime, wallSeconds() + 10800);
	end(1011, 100);
	EXPECT_EQ(itemsOf(110000011), 1) << "the booster that level 11 teaches";
}

TEST_F(LevelsTest, StarsWonAfterASkipDoNotCloseTheGateAgain)
{
	const auto wait_is_over = [this]
	{ return player().mBasicInfo.getRemainUnlockmapTime(wallSeconds()).over; };
	reach(1040);
	EXPECT_EQ(player().mBasicInfo.startJumper(), SkipAnswer::skipped);
	EXPECT_FALSE(wait_is_over());
	setWallTime(wallTime() + 10800);
	end(1040, 100);
	EXPECT_TRUE(wait_is_over());
	EXPECT_EQ(player().mBasicInfo.startJumper(), SkipAnswer::passed_before) << "and sells no further skips";

	levels().getUnit(1040)->honorPve = 0; // taken over from the guest, who had not won it
	levels().getUnit(1040)->IsGetPve = 0;
	reach(1041);
	end(1040, 100);
	EXPECT_TRUE(wait_is_over()) << "it would lock the next gate";
}

TEST_F(LevelsTest, AStartCostsEnergyAndWhatWasChosen)
{
	reach(1030);
	basic().Gold = 40;
	basic().Money = 100'000;
	EXPECT_EQ(levels().PVEReadyGo({.level = 1010, .chosen = {true, false}}), StartRefusal::none);
	EXPECT_EQ(basic().Gold, ENABLE_ROOKIE2 ? 40 : 25) << "only a lesson gives it away";
	basic().Gold = 40;
	setSetting("isPropBuy1010", true);
	EXPECT_EQ(levels().PVEReadyGo({.level = 1010, .chosen = {true, true}, .eggs = 2}), StartRefusal::none);
	EXPECT_EQ(basic().Gold, 25);
	EXPECT_EQ(basic().Money, 100'000 - 10'000 - 2 * 35'000);
	EXPECT_EQ(player().mBasicInfo.getStamina(wallSeconds()), 20);

	player().mCooldownMgr.AddCoolDownInfo(COOL_EVENT_BUY_VIP2, COOLDOWN_INFI);
	const std::int64_t energy = std::exchange(basic().Stamina, 0);
	EXPECT_EQ(levels().PVEReadyGo({.level = 1015, .chosen = {true, false}}), StartRefusal::stamina);
	basic().Stamina = energy;
	levels().PVEReadyGo({.level = 1015, .chosen = {true, false}});
	EXPECT_EQ(basic().Gold, 25) << "a member's free one of the day, which no refusal uses up";
	levels().PVEReadyGo({.level = 1015, .chosen = {true, false}});
	EXPECT_EQ(basic().Gold, 10);

	EXPECT_EQ(levels().PVEReadyGo({.level = 1015, .chosen = {true, false}}), StartRefusal::gold);
	EXPECT_EQ(levels().PVEReadyGo({.level = 1015, .eggs = 3}), StartRefusal::none)
		<< "the third slot's free one";
	EXPECT_EQ(levels().PVEReadyGo({.level = 1015, .eggs = 3}), StartRefusal::money);
	EXPECT_EQ(levels().PVEReadyGo({.level = 1015}), StartRefusal::none);
	EXPECT_EQ(levels().PVEReadyGo({.level = 1015}), StartRefusal::stamina);
	EXPECT_EQ(levels().PVEReadyGo({.level = 1031}), StartRefusal::not_reached);
	EXPECT_EQ(levels().getUnit(1015)->playCountPve, 4);
	beginGame();
	EXPECT_TRUE(playerEnergy());
	player().mCooldownMgr.AddCoolDownInfo(COOL_EVENT_STAMINA_BUY_INFINITE, COOLDOWN_SEC, 3600);
	EXPECT_EQ(levels().PVEReadyGo({.level = 1015}), StartRefusal::none);
	EXPECT_FALSE(playerEnergy()) << "nobody who leaves is told to wait for energy in a free hour";
}

TEST_F(LevelsTest, AResultThatACrashLeftIsBookedOnceAndForItsOwnPlayer)
{
	g_client.status.playerId = 5;
	PGameData.wayPoint = 1001;
	PGameData.PVEScore = 250;
	levelInfoWriteIntoFile();
	ASSERT_TRUE(saveChangedUnits());

	ASSERT_TRUE(start());
	g_client.status.playerId = 6;
	player().mKeptResult.book();
	EXPECT_EQ(basic().StarCount, 0);
	g_client.status.playerId = 5;
	player().mKeptResult.book();
	player().mKeptResult.book();
	EXPECT_EQ(basic().StarCount, 2);
	EXPECT_EQ(player().mPacketCache.unit.max, 1);
	PGameData = {};
}

TEST_F(LevelsTest, AWinIsThereAfterACrashThatFollowsAtOnce)
{
	PGameData.wayPoint = 1001;
	PGameData.PVEScore = 250;
	levelInfoWriteIntoFile();
	levels().UploadPVE(presentResult());
	PGameData = {};
	ASSERT_TRUE(start());
	player().mKeptResult.book();
	EXPECT_EQ(basic().StarCount, 2);
	EXPECT_EQ(player().mPacketCache.unit.max, 1);
}

TEST_F(LevelsTest, AWinTellsWithHowManyMovesItsBonusBegan)
{
	PGameData.wayPoint = 1001;
	PGameData.gateStep = 20;
	PGameData.combat = std::make_unique<pCombat>(PGameData);
	PGameData.combat->lastStep = 3;
	PGameData.combat->step = 18; // one meteor has flown
	levelInfoWriteIntoFile();
	EXPECT_EQ(presentResult().moves_left, 3);
	EXPECT_EQ(Pack_ReadData("LevelRecord.d").value()["lastStep"], Value(2));
	PGameData = {};
}

// Another account may start the game next: the result waits for the one that has won it.
TEST_F(LevelsTest, AWinBeforeACrashWaitsForItsOwnPlayer)
{
	g_client.status.accountId = 7;
	PGameData.wayPoint = 1001;
	PGameData.PVEScore = 250;
	levelInfoWriteIntoFile();
	PGameData = {};
	for (const int account : {8, 7})
	{
		ASSERT_TRUE(start());
		g_client.status.accountId = account;
		player().mKeptResult.book();
		EXPECT_EQ(basic().StarCount, account == 7 ? 2 : 0);
	}
}

TEST_F(LevelsTest, AWinBelongsToItsPlayerThoughALoginHasNamedAnotherSince)
{
	g_client.status.accountId = 7;
	g_client.status.playerId = player().mPlayerBase.unit.PlayerId = 5;
	PGameData.wayPoint = 1001;
	PGameData.PVEScore = 250;
	levelInfoWriteIntoFile();
	PGameData = {};
	g_client.status.namedRowsId = 8;
	g_client.status.playerId = 6;
	player().mKeptResult.book();
	EXPECT_EQ(basic().StarCount, 2);
}

TEST_F(LevelsTest, AWinIsBookedOnceWhateverComesBetweenSavingAndClearing)
{
	const auto win = [this]
	{
		PGameData.wayPoint = 1001;
		PGameData.PVEScore = 250;
		levelInfoWriteIntoFile();
		const std::string kept = LocalReadData("LevelRecord.d").bytes;
		levels().UploadPVE(presentResult());
		PGameData = {};
		return kept;
	};
	const auto uploadsAfterRestart = [this]
	{
		EXPECT_TRUE(start());
		player().mKeptResult.book();
		return player().mPacketCache.unit.max;
	};
	LocalWriteData("LevelRecord.d", win()); // killed before the file was emptied
	EXPECT_EQ(uploadsAfterRestart(), 1);

	LocalDB.Exec("PRAGMA query_only = ON;"); // the save fails, and a later one does not
	win();
	LocalDB.Exec("PRAGMA query_only = OFF;");
	ASSERT_TRUE(saveChangedUnits());
	EXPECT_EQ(uploadsAfterRestart(), 2);

	LocalDB.Exec("PRAGMA query_only = ON;"); // never saved: the file brings the win back
	win();
	NetDataLoop();
	EXPECT_EQ(uploadsAfterRestart(), 3);

	LocalDB.Exec("PRAGMA query_only = ON;"); // never saved, but the server has it
	win();
	player().mPacketCache.vertifyOnePacket(0, 4);
	NetDataLoop();
	EXPECT_EQ(uploadsAfterRestart(), 3);
}

TEST_F(LevelsTest, MissingRecordsComeBackAndAnOldEndOfTheMapIsPassed)
{
	reach(1010);
	levels().units.erase(1003);
	levels().UpdateToFile();
	ASSERT_TRUE(saveChangedUnits());
	ASSERT_TRUE(start());
	EXPECT_EQ(levels().getUnit(1003)->honorPve, -1);

	reach(1100);
	levels().getUnit(1100)->IsGetPve = 1;
	levels().UpdateToFile();
	ASSERT_TRUE(saveChangedUnits());
	ASSERT_TRUE(start());
	EXPECT_EQ(player().mBasicInfo.getFirstMaxMapID(), 1101);
}
