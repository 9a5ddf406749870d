// What the game tells the player when it can't be saved or opened, and when it has long reached no server;
// and the way back for a known player whose device has lost its data.
#include "game_fixture.h"

#include "core/files.h"
#include "engine/scene/scenes.h"
#include "player/client.h"
#include "player/player.h"
#include "player/storage/local_db.h"
#include "rules/levels/lessons.h"
#include "runtime/screens/account.h"

using KeptDataTest = WholeGameTest;

TEST_F(KeptDataTest, TheNoticeComesOnceWhenTheDiskRefuses)
{
	constexpr int cannot_save = 2861;
	startAndLogIn();
	EXPECT_FALSE(says(cannot_save));
	LocalDB.Exec("PRAGMA query_only = ON;");
	GetBasicInfo().WeXinAward();
	playQuickly(4);
	EXPECT_EQ(timesRead(text(cannot_save)), 1);
	playQuickly(3);
	EXPECT_FALSE(says(cannot_save));
}

TEST_F(KeptDataTest, TheNoticeComesAlsoWhenTheSavedGameCannotBeOpened)
{
	constexpr int cannot_open = 2860;
	replaceFile(folder / "localdata/local.data", std::string(4096, 'x'));
	startWithoutServer();
	press("login.play_as_guest");
	for (int looks = 0; looks < 40 && !says(cannot_open); ++looks)
		playQuickly(0.5);
	playQuickly(3);
	EXPECT_TRUE(says(cannot_open));
	playQuickly(5);
	EXPECT_FALSE(says(cannot_open));
}

// The device has lost its data, so it asks for a name as on a first start, until there is a link.
TEST_F(KeptDataTest, AKnownPlayerComesBackToTheMapFromTheQuestionAndFromTheStory)
{
	constexpr int highest = 1005;
	startAndLogIn();
	ownServer()->changeLastPlayer([](PlayerData& me) { me.basic.MaxMap = highest; });
	playQuickly(1);
	for (const bool tells_a_story : {false, true})
	{
		SCOPED_TRACE(tells_a_story);
		abandonGame();
		std::filesystem::remove(folder / "localdata/local.data");
		ENABLE_ROOKIE2 = true;
		setNetworkConditions({.reachable = false});
		openGame({.data = folder, .server = "", .near_server = true});
		playQuickly(opening_seconds);
		press("login.play_as_guest", 25);
		ASSERT_TRUE(isOpen("Login_11"));
		if (tells_a_story)
			press("name.close", 3);
		setNetworkConditions({});
		playQuickly(25);
		EXPECT_EQ(runningScene()->name, "gateScene");
		EXPECT_EQ(GetBasicInfo().getFirstMaxMapID(), highest);
	}
}

TEST_F(KeptDataTest, OnlyWhoHasNoLinkIsToldToLookForOne)
{
	startAndLogIn();
	const NetworkConditions usual, slow{.delay = 1.5}, none{.reachable = false};
	for (const auto& [waiting, link, is_told] :
		{std::tuple(100, usual, false), {99, none, false}, {100, slow, false}, {100, none, true}})
	{
		setNetworkConditions(link);
		playQuickly(4); // over the slow link, the login waits for an answer
		QueueRecord& queue = g_client.player->mPacketCache.unit;
		const std::int64_t newest = std::exchange(queue.max, queue.min + waiting - 1);
		showArmedNotices();
		queue.max = newest;
		EXPECT_EQ(isOpen("Hint004"), is_told) << waiting << " operations, " << link.delay;
	}
}
