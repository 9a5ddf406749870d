// A phone, its player and the game's own server, without any screen.
// What travels between them takes game time.
#pragma once

#include "account/server_list.h"
#include "engine/frame_loop.h"
#include "engine/settings.h"
#include "own_server.h"
#include "player/link/connection.h"
#include "player/link/device_ids.h"
#include "player/link/link.h"
#include "player/link/login.h"
#include "player/link/messages.h"
#include "rules/protocol/message_code.h"
#include "runtime/screens/account.h"
#include "runtime/state/battle_table.h"
#include "runtime/text/texts.h"
#include "runtime/ui/layouts.h"

#include "player/player_fixture.h"

// For as long as it lives, the player is in a level.
struct OpenLevel
{
	OpenLevel() { gui17_Table.gameLayer = &screen; }
	Node screen;
};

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
		if (signed_in)
			SetBindUUIDWithFile("3f2b8c1e-0000-4000-8000-123456789abc"); // always the same person
		beginLogin(signed_in ? LOGIN_TYPE_FACEBOOK : LOGIN_TYPE_GUEST);
	}
	// Signs in with a social account, and says yes to whatever is asked.
	void signIn()
	{
		signed_in = true;
		startGame();
		for (int second = 0; second < 20 && !inGame(); ++second)
		{
			pass(1);
			LoginWexinCallBack(true);
		}
		pass(2);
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

	// Several devices play at the same server, each with data of its own. The next start is on this one.
	void takeDevice(const std::string& name, PhoneSetup setup = {})
	{
		closePlayerData();
		setup.folder = folder / name;
		openPhone(setup);
		openSettings(folder / name / "settings.json");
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

	bool signed_in = false; // with a social identity
	std::string visited;    // the friend at whose server the next start plays; none: at home
};
