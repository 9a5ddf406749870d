// The gates between chapters: what opens them, what that costs, and that nothing is paid twice.
#include "player/player_fixture.h"

#include "rules/cooldown_ids.h"
#include "runtime/edition.h"

#include <map>
#include <tuple>

namespace
{
constexpr std::int64_t gate = 1040;
constexpr std::int64_t booster = 110000003;
constexpr std::int64_t first_wait = 10800;

struct GatesTest : PlayerTest
{
	GatesTest() { start(); }
	~GatesTest() override { TARGET_PLATFORM_ID = PLATFORM_ANDROID; }

	void standAt(std::int64_t level) { basic().MaxMap = level; }

	GateAnswer open(GateKey key) { return player().mBasicInfo.UnlockMap(basic().MaxMap, key, {}, booster); }
	std::int64_t boosters() { return player().mPackageMgr.getItemCount(booster); }
};
}

TEST_F(GatesTest, OpenForStarsOrAfterTheWait)
{
	standAt(gate);
	player().mMapMgr.checkTimeup(gate, wallSeconds());
	basic().StarCount = 99;
	EXPECT_EQ(open(GateKey::stars), GateAnswer::needs_stars);
	EXPECT_EQ(basic().MaxMap, gate);

	setWallTime(wallTime() + first_wait);
	EXPECT_EQ(open(GateKey::stars), GateAnswer::opened);
	EXPECT_EQ(basic().MaxMap, gate + 1);
	EXPECT_TRUE(player().mMapMgr.getUnit(gate + 1));
	EXPECT_EQ(boosters(), 1);

	// Later gates give no booster.
	standAt(1080);
	player().mMapMgr.checkTimeup(1080, wallSeconds());
	basic().StarCount = 210;
	EXPECT_EQ(open(GateKey::stars), GateAnswer::opened);
	EXPECT_EQ(boosters(), 1);
}

TEST_F(GatesTest, TakeGoldOnce)
{
	TARGET_PLATFORM_ID = PLATFORM_IOS;
	standAt(gate);
	basic().Gold = 19;
	EXPECT_EQ(open(GateKey::gold), GateAnswer::needs_gold);
	EXPECT_EQ(basic().MaxMap, gate);

	basic().Gold = 45;
	EXPECT_EQ(open(GateKey::gold), GateAnswer::opened);
	EXPECT_EQ(basic().Gold, 25);

	// The gate is open: a second payment for it changes nothing.
	EXPECT_EQ(player().mBasicInfo.UnlockMap(gate, GateKey::gold), GateAnswer::refused);
	EXPECT_EQ(basic().MaxMap, gate + 1);
	EXPECT_EQ(basic().Gold, 25);
}

TEST_F(GatesTest, OpenWithThreeFriends)
{
	standAt(gate);
	CooldownRecord* help =
		player().mCooldownMgr.AddCoolDownInfo(COOL_PLAYER_HELP_UNLOCK, COOLDOWN_INFI).second;
	std::tie(help->Flag1, help->Flag2, help->Flag3, help->Flag4) = std::tuple{7, 0, 9, 2};
	EXPECT_EQ(player().mBasicInfo.GetHelpUnlockPlayerInfo().players, (std::vector<std::int64_t>{7, 9}));
	EXPECT_EQ(open(GateKey::friends), GateAnswer::needs_friends);
	help->Flag4 = 3;
	EXPECT_EQ(open(GateKey::friends), GateAnswer::opened);
}
