// What the device's files or its clock have spoilt, the server puts right.
#include "server/server_fixture.h"

#include "core/files.h"
#include "player/link/account_slots.h"
#include "rules/energy.h"

struct DamagedFilesTest : ServerTest
{
	static constexpr std::size_t page = 4096;
	static constexpr std::int64_t sister = 777; // another account on this device

	std::filesystem::path database() const { return folder / "localdata/local.data"; }
	std::filesystem::path aside() const { return folder / "localdata/old/local.data"; }

	void playAndLeave()
	{
		reachable(true);
		startGame();
		pass(3);
		player().mPlayerBase.sendSetPlayerName("Mali");
		pass(3);
		player().mAccMgr.SaveTofile(sister);
		g_client.SetAgentUID("sister");
		SaveConfData(sister, LOGIN_TYPE_FACEBOOK, WECHAT_BIND_SAMEACCOUNT1);
		dropPlayerData();
	}
	void spoil(const std::function<void(std::string&)>& how)
	{
		std::string bytes = readFile(database()).value();
		how(bytes);
		replaceFile(database(), bytes);
	}
	void startWith(bool link)
	{
		reachable(link);
		startGame();
		pass(20);
		ASSERT_TRUE(inGame());
	}
	std::string name() { return player().mPlayerBase.unit.playerName; }
};

TEST_F(DamagedFilesTest, ADamagedFileHealsWithTheServersData)
{
	struct Case
	{
		const char* name;
		std::function<void(std::string&)> damage;
		bool others_are_readable;
	};
	const Case cases[] = {
		{"no database", [](std::string& bytes) { bytes.assign(bytes.size(), 'x'); }, false},
		{"cut short", [](std::string& bytes) { bytes.resize(bytes.size() - 3 * page); }, true},
		{"a page of rubbish", [](std::string& bytes) { bytes.replace(9 * page, page, page, 'x'); }, true},
	};
	for (const Case& c : cases)
	{
		SCOPED_TRACE(c.name);
		newPhone();
		playAndLeave();
		spoil(c.damage);
		const auto damaged = readFile(database());

		startWith(false); // nothing to heal it with
		EXPECT_TRUE(g_client.only_in_memory);
		EXPECT_TRUE(readFile(database()) == damaged);

		startWith(true);
		EXPECT_TRUE(readFile(aside()) == damaged);

		startWith(false);
		EXPECT_EQ(name(), "Mali");
		EXPECT_FALSE(g_client.only_in_memory);
		EXPECT_EQ(savedDataOf(sister) == StoredValue::found, c.others_are_readable);
		g_client.SetAgentUID("sister");
		EXPECT_EQ(socialSlot(LOGIN_TYPE_FACEBOOK) != nullptr, c.others_are_readable);
	}
}

TEST_F(DamagedFilesTest, ItAlsoHealsForAPlayerWhomTheServerHasNeverSeen)
{
	replaceFile(database(), std::string(page, 'x'));
	startWith(true);
	player().mPlayerBase.sendSetPlayerName("Mali");
	pass(3);
	startWith(false);
	EXPECT_EQ(name(), "Mali");
}

TEST_F(DamagedFilesTest, ItAlsoHealsWhenANewPlayersLinkComesDuringPlay)
{
	replaceFile(database(), std::string(page, 'x'));
	startWith(false);
	player().mPlayerBase.sendSetPlayerName("Mali");
	reachable(true);
	pass(30);
	startWith(false);
	EXPECT_EQ(name(), "Mali");
}

TEST_F(DamagedFilesTest, ItAlsoHealsWhenAKnownPlayersLinkComesDuringPlay)
{
	playAndLeave();
	spoil([](std::string& bytes) { bytes.assign(bytes.size(), 'x'); });
	startWith(false);
	reachable(true);
	pass(30);
	EXPECT_EQ(name(), "Mali");
	startWith(false);
	EXPECT_EQ(name(), "Mali");
}

TEST_F(DamagedFilesTest, AFileThatAnotherGameHoldsIsNotDamaged)
{
	playAndLeave();
	DatabaseFile other_game;
	ASSERT_TRUE(other_game.open(database()));
	startWith(true);
	EXPECT_EQ(name(), "Mali");
	EXPECT_FALSE(std::filesystem::exists(aside()));
}

TEST_F(DamagedFilesTest, AClockThatWasOnceFarAheadLocksNoEnergy)
{
	constexpr double far = 400 * 86400;
	startWith(true);
	setWallTime(wallTime() + far);
	ASSERT_EQ(player().mMapMgr.PVEReadyGo({.level = 1001, .offers = false}), StartRefusal::none);
	pass(3);
	setWallTime(wallTime() - far);

	startWith(true);
	EXPECT_LE(kept().basic.StaminaUpTime, wallSeconds());
	EXPECT_EQ(basic().StaminaUpTime, kept().basic.StaminaUpTime);
	EXPECT_EQ(player().mBasicInfo.getStamina(wallSeconds() + STAMINA_RECV_TIME), 26);
}
