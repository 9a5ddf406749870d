// The whole game, opened and left in each of its ways.
#include "player_fixture.h"

#include "engine/frame_loop.h"
#include "game.h"
#include "player/link/login.h"

#include <nlohmann/json.hpp>

#include "runtime/reports.h"

TEST_F(PlayerTest, TheGameKeepsItsPlayerHoweverItIsLeft)
{
	const auto open = [this] // and play without a server
	{
		GameSetup setup;
		setup.data = folder;
		setup.offline = true;
		openGame(setup);
		fallBackToLocalData();
	};
	open();
	earn(5);
	player().mPlayerBase.sendSetPlayerName("Dao");
	playQuickly(1.1); // the data loop comes by
	earn(1);
	abandonGame();

	open();
	EXPECT_EQ(playerReport()["coins"], 5);
	EXPECT_EQ(playerReport()["name"], "Dao");
	EXPECT_EQ(queueReport()["waiting"].back(), nlohmann::json::parse(R"([3, "SetPlayerName", "Dao"])"));
	earn(1);
	goToBackground();
	abandonGame(); // the phone needs the memory

	open();
	earn(1);
	closeGame();
	open();
	EXPECT_EQ(playerReport()["coins"], 7);
	abandonGame();
}
