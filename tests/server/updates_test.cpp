// Thanks for updating are paid once, and only for a version that exists.
#include "core/files.h"
#include "rules/updates.h"
#include "server/server_fixture.h"
#include "server/world.h"

TEST_F(ServerTest, UpdatesAreRewardedOnceAndOnlyRealOnes)
{
	World world(folder / "world.db");
	PlayerData data = newPlayerData(1, first_version, wallSeconds());
	const auto granted = [&](const char* name, std::int64_t app = 0)
	{
		return carryOut({static_cast<int>(SYS_BASIC), cGetMessageCode(name), {Value(app)}}, data, world)
				   .error == 0;
	};

	EXPECT_FALSE(granted("recordUpdateVersion", 1));
	EXPECT_TRUE(granted("recordUpdateVersion", 2100));
	EXPECT_FALSE(granted("getUpdateAward", 2110));
	EXPECT_FALSE(granted("GetVersionReward"));

	replaceFile(folder / "documents/version.json", R"({"newest": 101000000})");
	EXPECT_TRUE(granted("getUpdateAward", 2110));
	EXPECT_TRUE(granted("GetVersionReward"));
	EXPECT_FALSE(granted("recordUpdateVersion", 2100));
	EXPECT_FALSE(granted("getUpdateAward", 2110));
	EXPECT_FALSE(granted("GetVersionReward"));
}
