// Under which account the data lies. A mistake here loses the player's progress.
#include "player/player_fixture.h"

#include "core/files.h"
#include "core/pack.h"
#include "phone/data_folder.h"
#include "player/link/account_slots.h"
#include "player/link/device_ids.h"

struct AccountsTest : PlayerTest
{
	// What the account service's answer does first.
	void loggedInAs(std::int64_t account, bool is_new, int login_type = LOGIN_TYPE_GUEST, int bind = 0)
	{
		g_client.status.accountId = account;
		g_client.status.NewFlag = is_new;
		SaveConfData(account, login_type, bind);
	}
	// A new account takes over what the device has kept.
	void takeOver(std::int64_t account)
	{
		g_client.status.accountId = -1;
		EXPECT_TRUE(player().mPacketCache.onLoaded());
		EXPECT_TRUE(LoadPlayerData());
		g_client.status.accountId = account;
		SaveAllData();
	}
};

TEST_F(AccountsTest, AGuestsProgressGoesAlongToTheNewAccount)
{
	start();
	player().mPlayerBase.sendSetPlayerName("a");
	earn(5);
	ASSERT_TRUE(saveChangedUnits());

	// The process dies before the data lies under the new id: the old one still holds.
	InitLogicMode();
	loggedInAs(7, true);
	takeOver(7);
	EXPECT_TRUE(start());
	EXPECT_EQ(g_client.getAccountId(), -1);
	EXPECT_EQ(basic().Money, 5);

	InitLogicMode();
	loggedInAs(7, true);
	takeOver(7);
	ASSERT_TRUE(saveChangedUnits());
	EXPECT_TRUE(start());
	EXPECT_EQ(g_client.getAccountId(), 7);
	EXPECT_EQ(basic().Money, 5);
	EXPECT_EQ(player().mPacketCache.unit.max, 1);
}

TEST_F(AccountsTest, ALoginDuringTheGameMovesAllDataToItsAccount)
{
	start();
	g_client.GoToGame();
	earn(5);
	ASSERT_TRUE(saveChangedUnits());
	loggedInAs(7, false);
	earn(1); // nothing else has changed
	ASSERT_TRUE(saveChangedUnits());
	EXPECT_TRUE(start());
	EXPECT_EQ(g_client.getAccountId(), 7);
	EXPECT_EQ(basic().Money, 6);
	EXPECT_TRUE(player().mMapMgr.getUnit(MIN_MAPID));
}

// The server may free the guest's slot with the same answer that lets the player in.
TEST_F(AccountsTest, ALoginPlaysOnItsOwnAccountWhateverTheGuestsSlotSays)
{
	start();
	loggedInAs(7, false);
	earn(5);
	ASSERT_TRUE(saveChangedUnits());

	InitLogicMode();
	loggedInAs(7, false);
	SaveConfData(0);
	g_client.status.netStatus = NET_CHECK_DATA;
	EXPECT_TRUE(LoadPlayerData());
	EXPECT_EQ(g_client.getAccountId(), 7);
	EXPECT_EQ(basic().Money, 5);
}

TEST_F(AccountsTest, ANewSocialAccountLeavesTheGuestsSlotAlone)
{
	start();
	earn(5);
	ASSERT_TRUE(saveChangedUnits());

	InitLogicMode();
	g_client.SetLoginType(LOGIN_TYPE_FACEBOOK);
	g_client.SetAgentUID("somebody");
	loggedInAs(8, true, LOGIN_TYPE_FACEBOOK, WECHAT_BIND_NOT_SAMEACCOUNT4);
	EXPECT_FALSE(ConfDataIsBindFacebook());
	EXPECT_TRUE(LoadPlayerData()); // nothing is stored under 8
	earn(100);
	ASSERT_TRUE(saveChangedUnits());
	ConfDataSetFacebookLoadPlayerFinish();

	EXPECT_TRUE(start());
	EXPECT_EQ(basic().Money, 5);

	InitLogicMode();
	g_client.SetLoginType(LOGIN_TYPE_FACEBOOK);
	g_client.SetAgentUID("somebody");
	EXPECT_TRUE(ConfDataIsBindFacebook()); // its data has been here, so there is nothing left to settle
	EXPECT_TRUE(loadLocalPlayer());
	EXPECT_EQ(g_client.getAccountId(), 8);
	EXPECT_EQ(basic().Money, 100);
}

TEST_F(AccountsTest, FilesOfOlderVersionsAreTakenOverOnce)
{
	localDataFolder();
	const auto record = [](std::int64_t money, std::int64_t last)
	{ return Value::Record{{"Money", money}, {"PacketId", last}, {"PlayerFlag", 3}}; };
	const Value account = Value::Record{{"VipLevel", 1}};
	const Value army = Value::Record{{"card", 3}};
	Pack_WriteData("accInfo-7", account);
	Pack_WriteData("army-7", army);
	Pack_WriteData("basic-7", record(70, 4)); // nothing after it, not even the queue
	Pack_WriteData("map-7", Value::List{0});
	Pack_WriteData("accInfo-12", account);
	Pack_WriteData("army-12", army);
	LocalWriteData("basic-12", "rubbish");
	Pack_WriteData("dataConfig.conf", Value::Record{{"guest", 7}});
	LocalWriteData("old.txt", "x");
	LocalWriteData("local.data-something", "x");

	EXPECT_TRUE(start());
	EXPECT_EQ(g_client.getAccountId(), 7);
	EXPECT_EQ(basic().Money, 70);
	EXPECT_EQ(player().mPacketCache.unit.min, 5);
	std::set<std::string> left;
	for (const std::string& name : localFileNames())
		if (name != "local.data-wal")
			left.insert(name);
	EXPECT_EQ(left, (std::set<std::string>{"UUID2FILE", "local.data", "local.data-something"}));
	EXPECT_TRUE(std::filesystem::exists(localDataFolder() / "old/map-7"));
	EXPECT_TRUE(std::filesystem::exists(localDataFolder() / "old/basic-12"));

	earn(1);
	ASSERT_TRUE(saveChangedUnits());
	EXPECT_TRUE(start());
	EXPECT_EQ(basic().Money, 71);
}

TEST_F(AccountsTest, ADeviceWithAnotherIdIsNoticed)
{
	const std::string id = GetDeviceID();
	const std::string other(36, 'x');
	EXPECT_EQ(GetDeviceID3WithFile(), id);
	EXPECT_FALSE(GetUUIDErrorInfo().changed);
	Pack_WriteData("UUID2FILE", other);
	EXPECT_EQ(GetDeviceID3WithFile(), id);
	EXPECT_EQ(GetUUIDErrorInfo().old_id, other);
	EXPECT_EQ(Pack_ReadData("UUID2FILE"), Value(other));

	EXPECT_FALSE(SetBindUUIDWithFile("short"));
	EXPECT_FALSE(SetBindUUIDWithFile(other));
	EXPECT_EQ(SetBindUUIDWithFile(std::string(36, 'y')), other);
	EXPECT_EQ(GetDeviceID2WithFile(), std::string(36, 'y'));
	EXPECT_EQ(GetDeviceID3WithFile(), id);
}

TEST_F(AccountsTest, ALostDeviceIdComesBackFromItsCopy)
{
	const std::string id = GetDeviceID3WithFile();
	for (const std::string& left : {std::string("none"), std::string(), id.substr(3), std::string(36, '\0')})
	{
		left == "none" ? std::filesystem::remove(folder / "device_id")
					   : replaceFile(folder / "device_id", left);
		PhoneSetup setup;
		setup.folder = folder;
		openPhone(setup);
		EXPECT_EQ(GetDeviceID(), id);
		EXPECT_EQ(readFile(folder / "device_id"), id);
	}
}

TEST_F(AccountsTest, ADataFolderIsForOneOwnerAndOneGame)
{
	EXPECT_TRUE(claimDataFolder(folder / "new"));
	EXPECT_EQ(std::filesystem::status(folder / "new").permissions(), std::filesystem::perms::owner_all);
	EXPECT_FALSE(claimDataFolder(folder / "new/../new"));
}
