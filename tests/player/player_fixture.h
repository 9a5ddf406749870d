// A phone with an empty folder of its own, and a player on it who has no link.
#pragma once

#include "core/clock.h"
#include "core/steps.h"
#include "phone/phone.h"
#include "phone/storage.h"
#include "player/client.h"
#include "player/player.h"
#include "player/storage/data_loop.h"
#include "player/storage/start.h"
#include "rules/protocol/message_code.h"
#include "runtime/text/texts.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <string>

struct PlayerTest : testing::Test
{
	PlayerTest()
	{
		// In memory, if the machine has such a folder: a test that writes to the disk has to wait for it.
		const std::string place = std::filesystem::exists("/dev/shm") ? "/dev/shm/" : testing::TempDir();
		std::string name = place + "lotus_player_XXXXXX";
		folder = mkdtemp(name.data());
		PhoneSetup setup;
		setup.folder = folder;
		openPhone(setup);
		loadTexts();
		setWallTime(1'770'000'000);
	}
	~PlayerTest() override
	{
		dropPlayerData();
		forgetAllSteps();
		useSystemClock();
		std::filesystem::remove_all(folder);
	}

	// As the game does when no server answers. What was not saved before is lost.
	bool start()
	{
		dropPlayerData();
		InitLogicMode();
		return loadLocalPlayer();
	}

	PlayerAbstract& player() { return *g_client.player; }
	BasicRecord& basic() { return player().mBasicInfo.unit; }

	void earn(std::int64_t coins)
	{
		basic().Money += coins;
		player().mBasicInfo.UpdateToFile();
	}

	// An answer of the server that changes no record.
	template <class Unit>
	void serverAnswers(Unit& unit, const char* operation, std::int64_t error, Value extra)
	{
		constexpr int changes_nothing = 4;
		Packet packet({cGetMessageCode(operation), error, std::move(extra), changes_nothing});
		unit.readStream(packet);
	}

	std::filesystem::path folder;
};
