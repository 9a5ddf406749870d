// A player who has signed in with a social account gets back to it, even if one of the small files is lost or
// the account has been played on another device.
#include "game_fixture.h"

#include "player/client.h"
#include "player/link/link.h"

struct SignInTest : WholeGameTest
{
	void openLogin(const std::string& device) const
	{
		openGame(
			{.data = folder / device, .server_data = folder / "server", .server = "", .near_server = true});
		playQuickly(opening_seconds);
	}
	static void signInAndPlay()
	{
		press("login.facebook", 2);
		press("login.start", 6);
	}
};

TEST_F(SignInTest, ALostFileHidesNoAccount)
{
	openLogin("phone");
	signInAndPlay();
	ASSERT_TRUE(g_client.IsInGame());
	const std::int64_t player = g_client.GetPlayerId();
	for (const char* lost : {"phone/settings.json", "phone/localdata/BindUUIDFILE"})
	{
		SCOPED_TRACE(lost);
		closeGame();
		std::filesystem::remove(folder / lost);
		openLogin("phone");
		signInAndPlay();
		EXPECT_EQ(g_client.GetPlayerId(), player);
	}
}

TEST_F(SignInTest, WhoeverLooksForALinkIsToldThatAnotherDeviceHasTheAccount)
{
	constexpr int plays_elsewhere = 2851;
	openLogin("phone");
	signInAndPlay();
	closeGame();
	std::filesystem::create_directories(folder / "tablet");
	std::filesystem::copy(folder / "phone/social_id", folder / "tablet/social_id");
	openLogin("tablet");
	signInAndPlay();
	press("account.yes", 4);
	ASSERT_TRUE(CheckNetConnected());
	closeGame();

	setNetworkConditions({.reachable = false});
	openLogin("phone");
	press("login.start", 20);
	setNetworkConditions({});
	playQuickly(5);
	press("map.mailbox");
	EXPECT_TRUE(says(plays_elsewhere));
	closeGame();

	openLogin("phone");
	press("login.start", 4);
	press("account.yes", 4);
	EXPECT_TRUE(CheckNetConnected());
}
