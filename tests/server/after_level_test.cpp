// Skips and achievements, as the game books them and as its server follows.
#include "rules/cooldown_ids.h"
#include "rules/levels/achievements.h"
#include "rules/levels/gates.h"
#include "rules/levels/skips.h"
#include "rules/protocol/result_codes.h"
#include "rules/tables.h"
#include "server/both_sides.h"

namespace
{
constexpr std::int64_t day = 86400;

void reach(PlayerData& data, std::int64_t level)
{
	for (data.basic.MaxMap = MIN_MAPID; data.basic.MaxMap < level; ++data.basic.MaxMap)
		data.levels[data.basic.MaxMap] = {.mapId = data.basic.MaxMap, .scorePve = 900, .honorPve = 1};
	data.levels[level] = {.mapId = level};
}
}

struct AfterLevelTest : BothSidesTest
{
	std::int64_t skipsLeft() { return player().mCooldownMgr.units.at(COOL_JUMP_MAP).Flag1; }
};

TEST_F(AfterLevelTest, SkipsLeadUpToAGateAndNotThroughIt)
{
	startWith(
		[](PlayerData& data)
		{
			reach(data, first_gate - 1);
			data.basic.Gold = 160;
		});
	basicInfo& me = player().mBasicInfo;
	EXPECT_EQ(me.startJumper(), SkipAnswer::skipped);
	EXPECT_EQ(me.startJumper(), SkipAnswer::none_left);
	me.startBuyJumpNum(2); // there is no such pack
	me.startBuyJumpNum(3);
	EXPECT_EQ(basic().Gold, 10);

	EXPECT_EQ(me.startJumper(), SkipAnswer::skipped);
	EXPECT_EQ(me.getFirstMaxMapID(), first_gate);
	EXPECT_EQ(me.getRemainUnlockmapTime(wallSeconds()).seconds_left, MapLockConf(first_gate)->lockTime);
	const BlockReward& key_reward = *MapRewardWithKey(first_gate);
	EXPECT_EQ(player().mPackageMgr.units.at(key_reward.itemId).Count, key_reward.itemCount);

	EXPECT_EQ(me.startJumper(), SkipAnswer::passed_before);
	EXPECT_EQ(skipsLeft(), 2);
	EXPECT_EQ(me.GetJumpMapInfo().size(), 2);

	// Played after all, first with too few points for a star.
	mapMgr& levels = player().mMapMgr;
	const std::int64_t first_star = levelTerms(first_gate)->starCondition[0];
	for (const auto& [score, still_skipped] : {std::pair(first_star - 1, 2), {first_star, 1}})
	{
		levels.UploadPVE({.level = first_gate, .score = score, .moves = 9, .time = wallSeconds()});
		EXPECT_TRUE(isPassed(*levels.getUnit(first_gate))) << "or its gate would never open";
		EXPECT_EQ(me.GetJumpMapInfo().size(), still_skipped);
	}
	EXPECT_EQ(player().mPackageMgr.units.at(key_reward.itemId).Count, key_reward.itemCount) << "only once";
	pass(3);
	expectBothSidesAgree();
}

TEST_F(AfterLevelTest, DeedsPayOnceADayAndMilestonesOnceInALife)
{
	startWith([](PlayerData& data) { data.basic.Gold = 0; });
	const auto claimAll = [this]
	{
		for (const int achievement :
			{0, ACHIEVE_ALL_FIRST, ACHIEVE_ALL_FIRST, ACHIEVE_LEVEL_TWENTY, 8, 17, 18})
			player().mBasicInfo.GetachieveAward(achievement);
		pass(3);
	};
	claimAll();
	EXPECT_EQ(basic().Gold, 100 + 20 + 10 + 20);
	setWallTime(wallTime() + day);
	claimAll();
	EXPECT_EQ(basic().Gold, 150 + 100 + 20);
	expectBothSidesAgree();
}

TEST_F(AfterLevelTest, PersonalWordsReachTheServer)
{
	startWith([](PlayerData&) {});
	player().mBasicInfo.changePersonalWords("สวัสดี");
	pass(3);
	EXPECT_EQ(kept().basic.PersonalWords, "สวัสดี");
}

TEST_F(AfterLevelTest, TheServerChecksWhatItIsTold)
{
	const std::int64_t now = wallSeconds();
	const struct
	{
		std::int64_t level;
		const char* name;
		Value::List arguments;
		int first, second; // its answers when it comes twice
	} cases[] = {
		{1009, "JumpMap", {now}, ERROR_INDEX, ERROR_INDEX},
		{1010, "JumpMap", {now}, 0, ERROR_INDEX},
		{MAX_MAPID, "JumpMap", {now}, ERROR_INDEX, ERROR_INDEX},
		{1010, "BuyJumpNum", {5, now}, 0, NOT_ENOUGH_GOLD},
		{1010, "BuyJumpNum", {-3, now}, ERROR_INDEX, ERROR_INDEX},
		{1050, "GetachieveAward", {8, now}, 0, ERROR_INDEX},
		{1010, "changePersonalWords", {"\xff\xfe", now}, ERROR_INDEX, ERROR_INDEX},
	};
	for (const auto& told : cases)
	{
		PlayerData data = newPlayerData(1, 1, now);
		reach(data, told.level);
		data.basic.Gold = 499;
		const Operation operation{static_cast<int>(SYS_BASIC), cGetMessageCode(told.name), told.arguments};
		EXPECT_EQ(carryOut(operation, data).error, told.first) << told.name << told.level;
		EXPECT_EQ(carryOut(operation, data).error, told.second) << told.name << told.level;
	}
}
