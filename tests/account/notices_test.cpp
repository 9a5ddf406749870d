// Notices that come and go by themselves, and what they shut out meanwhile.
#include "account/names.h"
#include "account/network_overlays.h"
#include "account/notices.h"
#include "account/reward_flight.h"
#include "engine/scene/scenes.h"
#include "engine/scene/touch.h"
#include "game_fixture.h"
#include "runtime/reports.h"
#include "runtime/screens/account.h"
#include "runtime/state/map_table.h"
#include "server/server_fixture.h"

#include <nlohmann/json.hpp>

struct NoticesTest : ServerTest
{
	NoticesTest()
	{
		InitLogicMode();
		scene->addChild(makeNode());
		runScene(scene);
		pass(0.1);
	}
	~NoticesTest() override
	{
		dropAllScenes();
		gui27_Table = {};
	}

	std::size_t onScreen() const { return scene->children().size(); }

	NodePtr scene = makeNode();
};

TEST_F(NoticesTest, RewardsFlyOneAfterTheOther)
{
	bool done = false;
	ShowGetTip({160, 240}, 100, 0, {110000009, 5}, [&done] { done = true; });
	pass(1.35);
	EXPECT_FALSE(done);
	pass(0.05); // two icons of half a second, and the last one's arrival
	EXPECT_TRUE(done);
	EXPECT_EQ(onScreen(), 1u);
}

TEST_F(NoticesTest, AWaitEndsWithItsTimeOrWithTheFirstOnesTime)
{
	ShowNetWorking();
	pass(15);
	ShowNetWorking(true);
	EXPECT_EQ(onScreen(), 2u);
	EXPECT_TRUE(StopShowCloseTip());
	pass(5.1);
	EXPECT_EQ(onScreen(), 1u);
	EXPECT_FALSE(StopShowCloseTip());
}

TEST_F(NoticesTest, AWaitShutsTouchesOutAtOnceAndIsSeenOnceItGetsLong)
{
	const auto isSeen = [] { return screenReport()["texts"].dump().find(text(2800)) != std::string::npos; };
	const auto canBeClosed = [] { return !screenReport()["buttons"].empty(); };
	const Point anywhere{20, 20};

	ShowNetWorking(true);
	pass(0.4);
	EXPECT_TRUE(touchOwnerAt(anywhere));
	EXPECT_FALSE(isSeen() || canBeClosed());
	pass(0.6);
	EXPECT_TRUE(isSeen() && canBeClosed());

	ShowNetWorking();
	EXPECT_TRUE(isSeen());
	EXPECT_FALSE(canBeClosed());
	CloseNetWorking(); // the answer, which leads to the next request
	ShowNetWorking();
	EXPECT_TRUE(isSeen());

	ShowNetWorking(false, true); // the phone's payment dialog has the player's attention
	pass(1);
	EXPECT_TRUE(touchOwnerAt(anywhere));
	EXPECT_FALSE(isSeen());
	ShowNetWorking();
	pass(0.4);
	EXPECT_FALSE(isSeen());
	pass(0.6);
	EXPECT_TRUE(isSeen());
}

TEST_F(NoticesTest, WhoWaitsForTheLinkHearsOnlyOfItsFailure)
{
	for (const bool comes_back : {true, false})
	{
		ShowReloginTip();
		pass(3);
		EXPECT_EQ(onScreen(), 2u);
		if (comes_back)
			g_client.SetStatus(NET_OK);
		pass(comes_back ? 0.1 : 2.1);
		EXPECT_EQ(onScreen(), 1u);
		EXPECT_EQ(StopShowCloseTip(), !comes_back); // the weak-network tip
	}
}

TEST_F(NoticesTest, TheBackKeyIsSilentAsLongAsAnyWaitShows)
{
	ShowNetWorking();
	ShowReloginTip();
	CloseReloginTip();
	EXPECT_TRUE(StopShowCloseTip());

	const NodePtr next = makeNode();
	next->addChild(makeNode());
	runScene(next);
	pass(0.1);
	EXPECT_FALSE(StopShowCloseTip()) << "the wait has gone with its scene";
}

TEST_F(NoticesTest, ReplacedDataIsToldOnTheMapUntilItsPlayerHasReadIt)
{
	const auto toldLevel = [this]
	{
		showArmedNotices();
		pass(0.5); // it fades in
		const std::string texts = screenReport()["texts"].dump();
		for (const char* level : {"45", "12"})
			if (texts.find(text(535) + level + text(536)) != std::string::npos)
				return std::string(level);
		return std::string();
	};
	showDataWasReplaced(1045);
	EXPECT_EQ(toldLevel(), "45");
	const NodePtr next = makeNode();
	next->addChild(makeNode());
	runScene(next); // a level was just opening
	pass(0.1);
	loadNotices(); // and then the game was closed
	EXPECT_EQ(toldLevel(), "45");
	EXPECT_EQ(toldLevel(), "45");
	EXPECT_EQ(screenReport()["popups"].size(), 1u);

	showDataWasReplaced(1012);
	EXPECT_EQ(toldLevel(), "45") << "he reads it just now";
	press("data_replaced.understood", 1);
	EXPECT_EQ(toldLevel(), "12");
	press("data_replaced.understood", 1);
	EXPECT_EQ(toldLevel(), "");

	showDataWasReplaced(1045);
	++g_client.status.accountId;
	EXPECT_EQ(toldLevel(), "") << "somebody else";
	--g_client.status.accountId;
	EXPECT_EQ(toldLevel(), "45");
}

TEST_F(NoticesTest, BannedWordsAreFoundInsideAName)
{
	EXPECT_TRUE(CheckIsBadWords("abcควยabc"));
	EXPECT_FALSE(CheckIsBadWords(GetRandomName()));
}
