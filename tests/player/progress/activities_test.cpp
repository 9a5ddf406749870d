// Runs at the activities: when they start, and what they add up to.
#include "player/player_fixture.h"

#include "board/level.h"
#include "rules/define.h"

struct ActivitiesTest : PlayerTest
{
	ActivitiesTest()
	{
		for (int level = MIN_ACTID; level <= MAX_ACTID; ++level)
		{
			MapRecord record;
			record.id = level;
			record.starCondition = {100, 200, 300};
			useLevel(record);
		}
		start();
		player().mActMgr.onLoaded();
	}
	Lifetime listening;

	actMgr& activities() { return player().mActMgr; }
	ActivityRecord& best(std::int64_t level) { return *activities().getUnit(level); }
	void end(std::int64_t level, std::int64_t score, std::int64_t collected = 0)
	{
		activities().UploadPVE({.level = level, .score = score, .time = wallSeconds()}, collected);
	}
};

TEST_F(ActivitiesTest, TheServerLetsARunBegin)
{
	int begun = 0;
	aibattleCallback.set(listening, [&begun] { ++begun; });
	EXPECT_EQ(activities().PVEReadyGo(weekday_level), StartRefusal::none);
	serverAnswers(activities(), "readyGo", 60004, Value()); // no plays left
	EXPECT_EQ(begun, 0);
	serverAnswers(activities(), "readyGo", 0, Value::Record{{"mapId", weekday_level}});
	serverAnswers(activities(), "readyGo", 0, Value::Record{{"mapId", weekday_level}});
	EXPECT_EQ(begun, 1);

	aibattleCallback.set(listening, [&begun] { ++begun; });
	basic().Stamina = 4;
	basic().StaminaUpTime = wallSeconds();
	EXPECT_EQ(activities().PVEReadyGo(first_festival_level), StartRefusal::stamina);
	EXPECT_EQ(begun, 1);
	basic().Stamina = 5;
	EXPECT_EQ(activities().PVEReadyGo(first_festival_level), StartRefusal::none);
	EXPECT_EQ(begun, 2);
	EXPECT_EQ(basic().Stamina, 0);
}

TEST_F(ActivitiesTest, AStartThatWentWithTheQueueCanBeAskedForAgain)
{
	const auto starts = [this]
	{
		const auto before = player().mPacketCache.allPacketCount();
		activities().PVEReadyGo(weekday_level);
		return player().mPacketCache.allPacketCount() - before;
	};
	EXPECT_EQ(starts(), 1);
	EXPECT_EQ(starts(), 0) << "a second press pays no second play";
	serverAnswers(activities(), "init", 0, Value());
	EXPECT_EQ(starts(), 1);
}

TEST_F(ActivitiesTest, ALateAnswerStartsNoOtherLevel)
{
	int begun = 0;
	const auto answer = [this](int level)
	{ serverAnswers(activities(), "readyGo", 0, Value::Record{{"mapId", level}}); };
	activities().PVEReadyGo(weekday_level);
	aibattleCallback.set(listening, [&begun] { ++begun; });
	activities().PVEReadyGo(weekend_level);
	answer(weekday_level);
	listening.renew(); // its screen is closed
	answer(weekend_level);

	aibattleCallback.set(listening, [&begun] { ++begun; });
	basic().Stamina = 0;
	basic().StaminaUpTime = wallSeconds();
	activities().PVEReadyGo(first_festival_level);
	answer(first_festival_level); // to an earlier start: for this one there was no energy
	EXPECT_EQ(begun, 0);
}

TEST_F(ActivitiesTest, ARankIsToldWithTheLevelThatWasAskedFor)
{
	std::map<std::int64_t, std::int64_t> ranks;
	GetFriendAndGlobalRankCallback.set(
		listening, [&ranks](auto level, auto rank, bool) { ranks[level] = rank; });
	for (const int level : {weekend_level, weekday_level, weekend_level})
		activities().getFriendAndGlobalRank(level);
	serverAnswers(activities(), "GetFriendAndGlobalRank", 60014, Value());
	for (const int rank : {1, 2, 3})
		serverAnswers(activities(), "GetFriendAndGlobalRank", 0, Value::Record{{"myFriendRank", rank}});
	EXPECT_EQ(ranks, (decltype(ranks){{weekday_level, 1}, {weekend_level, 2}}));
}

TEST_F(ActivitiesTest, EachActivityAddsUpInItsOwnWay)
{
	end(weekday_level, 300, 7);
	end(weekday_level, 100, 1);
	EXPECT_EQ(best(weekday_level).scorePve, 300);
	EXPECT_EQ(best(weekday_level).record, 8);
	EXPECT_EQ(best(weekday_level).honorPve, 3);
	end(weekend_level, 300, 7);
	end(weekend_level, 100, 1);
	EXPECT_EQ(best(weekend_level).scorePve, 8);
	EXPECT_EQ(best(weekend_level).record, 400);
}

TEST_F(ActivitiesTest, AFestivalStageThatIsLostBeginsTheChainAnew)
{
	end(first_festival_level, 100);
	end(first_festival_level, 0); // it was passed before
	EXPECT_EQ(best(first_festival_level).record, 1);
	end(first_festival_level + 1, 0);
	EXPECT_EQ(best(first_festival_level).record, 0);
}

TEST_F(ActivitiesTest, TheFestivalPaysOnceADay)
{
	const Reward prize = {.gold = 25, .items = {{110000003, 1}, {STAMINA_ITEM_5, 3}}};
	EXPECT_TRUE(activities().getSFReward(prize));
	EXPECT_FALSE(activities().getSFReward(prize));
	EXPECT_EQ(basic().Gold, 25);
	EXPECT_EQ(player().mPackageMgr.getLimitItemCount(110000003), 1); // for a day
	EXPECT_EQ(player().mPackageMgr.getLimitItemCount(STAMINA_ITEM_5), 0);
	EXPECT_EQ(player().mPackageMgr.getItemCount(STAMINA_ITEM_5), 3);
}
