// A chapter gate that was opened without a link: the server comes to the same when it hears of it, and the
// gold is taken once.
#include "player/player_fixture.h"

#include "runtime/edition.h"
#include "server/operations/operations.h"

struct GateOnServerTest : PlayerTest
{
	~GateOnServerTest() override { TARGET_PLATFORM_ID = PLATFORM_ANDROID; }
};

TEST_F(GateOnServerTest, OpensOnBothSidesForOnePrice)
{
	constexpr std::int64_t gate = 1040;
	constexpr std::int64_t booster = 110000003;
	TARGET_PLATFORM_ID = PLATFORM_IOS;
	start();
	basic().MaxMap = gate;
	basic().Gold = 45;
	PlayerData server;
	server.basic = basic();
	server.items = player().mPackageMgr.units;
	server.levels = player().mMapMgr.units;

	ASSERT_EQ(player().mBasicInfo.UnlockMap(gate, GateKey::gold, {}, booster), GateAnswer::opened);
	const Value::List queued = player().mPacketCache.unit.cache.rbegin()->second;
	const auto operation = Operation::read({queued.begin() + 1, queued.end()});
	ASSERT_TRUE(operation);
	for (const bool first_time : {true, false})
	{
		EXPECT_EQ(carryOut(*operation, server).error == 0, first_time);
		EXPECT_EQ(server.basic.Gold, 25);
		EXPECT_EQ(server.basic.Gold, basic().Gold);
		EXPECT_EQ(server.basic.MaxMap, gate + 1);
		EXPECT_EQ(server.basic.MaxMap, basic().MaxMap);
		EXPECT_TRUE(server.levels.contains(gate + 1));
		EXPECT_EQ(server.items.at(booster).Count, player().mPackageMgr.getItemCount(booster));
	}
}
