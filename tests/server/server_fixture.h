// A phone, its player and the game's own server, without any screen. What travels between them takes game
// time.
#pragma once

#include "account/server_list.h"
#include "engine/frame_loop.h"
#include "engine/settings.h"
#include "own_server.h"
#include "player/link/connection.h"
#include "player/link/link.h"
#include "player/link/login.h"
#include "player/link/messages.h"
#include "rules/protocol/message_code.h"
#include "runtime/text/texts.h"
#include "runtime/ui/layouts.h"

#include "player/player_fixture.h"

struct ServerTest : PlayerTest
{
	ServerTest()
	{
		openSettings(folder / "settings.json");
		loadTexts();
		bindLayouts();
		setNetworkConditions({});
		wantLink(true);
		openOwnServer(folder, false);
	}
	~ServerTest() override
	{
		closeOwnServer();
		setNetworkConditions({});
	}

	// The app is opened, after a crash or for the first time, and its player presses "play".
	void startGame()
	{
		dropPlayerData();
		forgetAllSteps();
		closeOwnServer();
		openOwnServer(visited.empty() ? folder : folder / visited, false);
		if (!visited.empty())
			setFriendsServer(visited, usual_port);
		loadConnection();
		InitLogicMode();
		settleWithOwnServer(folder);
		startDataLoop();
		DefaultServerInf();
		beginLogin(LOGIN_TYPE_GUEST);
	}
	void closeGame()
	{
		saveChangedUnits();
		startGame();
	}

	// Another device, with nothing on it. The server has never seen it either.
	void newPhone()
	{
		dropPlayerData();
		closeOwnServer();
		std::filesystem::remove_all(folder);
		PhoneSetup setup;
		setup.folder = folder;
		openPhone(setup);
		openSettings(folder / "settings.json");
	}

	void pass(double seconds) { playQuickly(seconds); }
	static void reachable(bool on)
	{
		NetworkConditions conditions = networkConditions();
		conditions.reachable = on;
		setNetworkConditions(conditions);
	}
	bool inGame() const { return g_client.IsInGame(); }
	PlayerData kept() const { return ownServer()->lastPlayer().value_or(PlayerData()); }

	std::string visited; // the friend at whose server the next start plays; none: at home
};
