// Whatever happens to the process or the file: what was saved is there at the next start.
#include "player/player_fixture.h"

#include "board/game.h"
#include "core/disk_work.h"
#include "core/json.h"
#include "engine/frame_loop.h"
#include "engine/settings.h"
#include "player/link/account_slots.h"
#include "player/link/messages.h"
#include "rules/events/videos.h"
#include "rules/levels/achievements.h"
#include "rules/protocol/result_codes.h"
#include "rules/shop/gifts.h"

#include <sqlite3.h>
#include <sys/mman.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <csignal>
#include <fstream>
#include <functional>
#include <random>

namespace
{
std::string contentOf(const std::filesystem::path& file)
{
	std::ifstream in(file, std::ios::binary);
	return {std::istreambuf_iterator<char>(in), {}};
}

void overwrite(const std::filesystem::path& file, const std::string& content)
{
	std::ofstream(file, std::ios::binary) << content;
}

constexpr std::int64_t booster = 110000003;
}

struct SavingTest : PlayerTest
{
	std::filesystem::path database() const { return folder / "localdata/local.data"; }

	// One more coin, item and level score, and an operation that tells the server.
	void playOn()
	{
		earn(1);
		player().mPackageMgr.units[booster].DataId = booster;
		++player().mPackageMgr.units[booster].Count;
		player().mPackageMgr.UpdateToFile();
		++player().mMapMgr.getUnit(MIN_MAPID)->scorePve;
		player().mMapMgr.UpdateToFile();
		player().mPlayerBase.sendSetPlayerName("player " + std::to_string(basic().Money));
		constexpr int waiting = 3; // the server has taken the others
		player().mPacketCache.vertifyOnePacket(0, player().mPacketCache.unit.max - waiting);
	}
	void expectSameProgressEverywhere()
	{
		const std::int64_t progress = basic().Money;
		const auto* items = player().mPackageMgr.getUnit(booster);
		EXPECT_EQ(items ? items->Count : 0, progress);
		EXPECT_EQ(player().mMapMgr.getUnit(MIN_MAPID)->scorePve, progress);
		EXPECT_EQ(basic().PacketId, progress);
		EXPECT_EQ(player().mPacketCache.unit.max, progress);
	}
};

// A process that is stopped has left the same files as one that was killed at that moment. So one process
// stands for hundreds of kills.
TEST_F(SavingTest, AProcessKilledAtAnyMomentLosesNothingThatWasSaved)
{
	constexpr int deaths = 200;
	constexpr int longest_life = 3000; // microseconds
	constexpr int saves_between_starts = 10;
	void* shared = mmap(nullptr, sizeof(std::atomic<std::int64_t>), PROT_READ | PROT_WRITE,
		MAP_SHARED | MAP_ANONYMOUS, -1, 0);
	auto& saved = *new (shared) std::atomic<std::int64_t>(0);
	const std::filesystem::path played = folder / "played";
	const std::filesystem::path left = folder / "left";
	const auto useFolder = [](const std::filesystem::path& phone)
	{
		PhoneSetup setup;
		setup.folder = phone;
		openPhone(setup);
	};

	const pid_t game = fork();
	if (game == 0)
	{
		useFolder(played);
		while (start())
			for (int i = 0; i < saves_between_starts; ++i)
			{
				playOn();
				if (saveChangedUnits())
					saved = basic().Money;
			}
		_exit(1);
	}
	std::mt19937 chance(7);
	for (int death = 0; death < deaths && !HasFailure(); ++death)
	{
		dropPlayerData(); // before its files are replaced
		usleep(chance() % longest_life);
		int status = 0;
		kill(game, SIGSTOP);
		ASSERT_EQ(waitpid(game, &status, WUNTRACED), game);
		ASSERT_TRUE(WIFSTOPPED(status)) << "the game could not load what it had saved";
		const std::int64_t saved_then = saved;
		std::filesystem::remove_all(left);
		if (std::filesystem::exists(played))
			std::filesystem::copy(played, left, std::filesystem::copy_options::recursive);
		kill(game, SIGCONT);

		useFolder(left);
		EXPECT_TRUE(start());
		EXPECT_GE(basic().Money, saved_then);
		EXPECT_LE(basic().Money, saved_then + 1);
		expectSameProgressEverywhere();
	}
	EXPECT_GT(saved, deaths);
	kill(game, SIGKILL);
	waitpid(game, nullptr, 0);
	munmap(shared, sizeof(saved));
}

// A rule changes several units, and each has to be marked for saving. No server is there to bring back what was
// forgotten.
TEST_F(SavingTest, WhatThePlayerDidIsThereAfterACrash)
{
	const auto records = [this]
	{
		return writeJson(Value::List{storedRecord(basic()), storedRecords(player().mMapMgr.units),
			storedRecords(player().mPackageMgr.units), storedRecords(player().mCooldownMgr.units),
			storedRecord(player().mAccMgr.unit)});
	};
	struct Case
	{
		const char* name;
		std::function<void(PlayerAbstract&)> act;
	};
	const Case cases[] = {
		{"begins a level", [](auto& me) { me.mMapMgr.PVEReadyGo({.level = 1039, .offers = false}); }},
		{"wins it", [](auto& me) { me.mMapMgr.UploadPVE({.level = 1039, .score = 900'000}); }},
		{"skips a level", [](auto& me) { me.mBasicInfo.startJumper(); }},
		{"buys skips", [](auto& me) { me.mBasicInfo.startBuyJumpNum(3); }},
		{"opens a gate", [](auto& me) { me.mBasicInfo.UnlockMap(1040, GateKey::gold, {}, booster); }},
		{"signs the calendar", [](auto& me) { me.mBasicInfo.getDaily(); }},
		{"watches a video", [](auto& me) { me.mBasicInfo.sendAdsGet(VideoFor::daily); }},
		{"shares a picture", [](auto& me) { me.mBasicInfo.getSSAward(); }},
		{"claims a milestone", [](auto& me) { me.mBasicInfo.GetachieveAward(ACHIEVE_LEVEL_FIFTY_50); }},
		{"takes a first buyer's gift", [](auto& me) { me.mBasicInfo.SendGetFirstChargeGift(1); }},
		{"buys a gift pack", [](auto& me) { me.mPackageMgr.buyGiftForGold(GIFT_NEWBIE); }},
		{"buys a booster", [](auto& me) { me.mPackageMgr.buyItemInGame(booster, 1); }},
		{"uses it", [](auto& me) { me.mPackageMgr.UseItem(booster); }},
		{"buys gold", [](auto& me) { me.mBasicInfo.addBoughtGold(60, 1); }},
		{"buys a free hour", [](auto& me) { me.mBasicInfo.BuyStaminaInfinite(wallSeconds()); }},
		{"becomes a member", [](auto& me) { me.mBasicInfo.BuyVIP2(); }},
	};
	start();
	basic().MaxMap = 1040;
	basic().Gold = 10'000;
	ASSERT_TRUE(saveChangedUnits());
	for (const Case& deed : cases)
	{
		SCOPED_TRACE(deed.name);
		ASSERT_TRUE(start());
		ASSERT_TRUE(saveChangedUnits()); // loading has marked some units already
		const std::string before = records();
		deed.act(player());
		const std::string after = records();
		EXPECT_NE(before, after);
		ASSERT_TRUE(saveChangedUnits());
		ASSERT_TRUE(start());
		EXPECT_EQ(records(), after);
	}
}

TEST_F(SavingTest, ADatabaseThatCannotBeUsedIsLeftAsItIsAndTheGameGoesOn)
{
	struct Case
	{
		const char* name;
		std::function<void()> spoil;
	};
	start();
	playOn();
	ASSERT_TRUE(saveChangedUnits());
	dropPlayerData();
	const std::string good = contentOf(database());
	const std::string key = contentOf(folder / "local.key");
	sqlite3* other_game = nullptr;

	const Case cases[] = {
		{"cut short", [&] { overwrite(database(), good.substr(0, good.size() / 2)); }},
		{"rubbish", [&] { overwrite(database(), std::string(good.size(), 'x')); }},
		{"rubbish in the middle",
			[&] { overwrite(database(), std::string(good).replace(4096, 4096, 4096, 'x')); }},
		{"another key", [&] { overwrite(folder / "local.key", std::string(32, 'x')); }},
		{"a key cut short", [&] { overwrite(folder / "local.key", "x"); }},
		{"locked",
			[&]
			{
				sqlite3_open(database().c_str(), &other_game);
				sqlite3_exec(other_game, "BEGIN EXCLUSIVE;", nullptr, nullptr, nullptr);
			}},
	};
	for (const Case& spoilt : cases)
	{
		SCOPED_TRACE(spoilt.name);
		spoilt.spoil();
		const std::string before = contentOf(database());
		EXPECT_FALSE(start());
		playOn(); // on a fresh player, in memory
		EXPECT_EQ(basic().Money, 1);
		NetDataLoop();
		SaveConfData(-1);
		dropPlayerData();
		EXPECT_TRUE(contentOf(database()) == before);
		overwrite(database(), good);
		overwrite(folder / "local.key", key);
	}
	sqlite3_close(other_game);
	EXPECT_TRUE(start());
	expectSameProgressEverywhere();
}

TEST_F(SavingTest, AfterUnreadableDataTheServersIsKept)
{
	start();
	playOn();
	ASSERT_TRUE(saveChangedUnits());
	overwrite(folder / "local.key", std::string(32, 'x'));
	ASSERT_FALSE(start());

	g_client.status.accountId = 7; // a login, and all that the server knows
	SaveConfData(7);
	earn(500);
	EXPECT_FALSE(saveChangedUnits());
	g_client.serverDataIsHere();
	EXPECT_TRUE(saveChangedUnits());
	EXPECT_TRUE(start());
	EXPECT_EQ(g_client.getAccountId(), 7);
	EXPECT_EQ(basic().Money, 500);
}

TEST_F(SavingTest, AReadOnlyDatabaseIsPlayedOnAndLeftAsItIs)
{
	namespace fs = std::filesystem;
	start();
	playOn();
	ASSERT_TRUE(saveChangedUnits());
	ASSERT_TRUE(LocalDB.Exec("DROP TABLE SYS_13")); // an earlier version kept no equipment
	dropPlayerData();
	const std::string before = contentOf(database());
	const auto all = fs::perms::owner_all | fs::perms::group_all | fs::perms::others_all;
	const auto write = fs::perms::owner_write | fs::perms::group_write | fs::perms::others_write;
	fs::permissions(folder, all & ~write);
	for (const auto& entry : fs::recursive_directory_iterator(folder))
		fs::permissions(entry, all & ~write);
	constexpr uid_t nobody = 65534; // root may write everywhere
	const bool is_root = geteuid() == 0;
	ASSERT_TRUE(!is_root || seteuid(nobody) == 0);

	EXPECT_TRUE(start());
	EXPECT_EQ(basic().Money, 1);
	playOn();
	EXPECT_FALSE(saveChangedUnits());
	dropPlayerData();

	ASSERT_TRUE(!is_root || seteuid(0) == 0);
	EXPECT_TRUE(contentOf(database()) == before);
	fs::permissions(folder, all);
	for (const auto& entry : fs::recursive_directory_iterator(folder))
		fs::permissions(entry, all);
}

TEST_F(SavingTest, WhatTheDiskRefusedIsWrittenLater)
{
	start();
	playOn();
	ASSERT_TRUE(saveChangedUnits());

	std::signal(SIGXFSZ, SIG_IGN);
	rlimit limit = {};
	getrlimit(RLIMIT_FSIZE, &limit);
	const rlimit full = {0, limit.rlim_max};
	setrlimit(RLIMIT_FSIZE, &full);
	playOn();
	EXPECT_FALSE(saveChangedUnits());
	setrlimit(RLIMIT_FSIZE, &limit);

	EXPECT_TRUE(saveChangedUnits());
	EXPECT_TRUE(start());
	EXPECT_EQ(basic().Money, 2);
	expectSameProgressEverywhere();
}

TEST_F(SavingTest, ADiskThatTakesItsTimeHoldsUpNoSaveAndOnlyThenIsAPaymentSafe)
{
	start();
	openSettings(folder / "settings.json");
	const DiskThread disk;
	std::promise<bool> disk_goes_on;
	const DiskJob slow([&] { return disk_goes_on.get_future().get(); });

	playOn();
	Lifetime payment;
	int told = 0;
	whenSafelyStored(payment, [&] { ++told; });
	setSetting("isMusicOn", false);
	saveSettings();
	levelInfoWriteIntoFile();
	playOn();
	EXPECT_TRUE(saveChangedUnits());
	playQuickly(5);
	EXPECT_EQ(told, 0);

	disk_goes_on.set_value(true);
	DiskJob([] { return true; }).wait();
	playQuickly(1);
	EXPECT_EQ(told, 1);
	openSettings(folder / "settings.json");
	EXPECT_FALSE(settingBool("isMusicOn", true));
}

TEST_F(SavingTest, ALongGameKeepsAShortLogAndItsFileToItself)
{
	constexpr int saves = 1000;
	const DiskThread disk;
	start();
	for (int i = 0; i < saves; ++i)
	{
		playOn();
		NetDataLoop();
	}
	EXPECT_LT(std::filesystem::file_size(database().string() + "-wal"), 5'000'000u);
	DatabaseFile second_game;
	EXPECT_EQ(second_game.open(database()).code, SQLITE_BUSY);
	ASSERT_TRUE(start());
	EXPECT_EQ(basic().Money, saves);
}

TEST_F(SavingTest, HugeNumbersOfAServerAreBounded)
{
	start();
	for (const std::int64_t huge : {INT64_MAX, INT64_MIN})
	{
		Packet answer({cGetMessageCode("JustUpdateData"), 0, Value::List(), false});
		answer.dataTab.insert(answer.dataTab.end(), BasicRecord::fields().size() - 1, huge);
		answer.dataTab.push_back("");
		player().mBasicInfo.readStream(answer);
		EXPECT_TRUE(player().mBasicInfo.addGold(1));
		EXPECT_EQ(basic().Gold, huge > 0 ? 1'000'000'000 : 1);
		EXPECT_GE(player().mBasicInfo.getStaminaAndRemainFullTimeAndNextRemainTime().until_full, 0);
	}
}

TEST_F(SavingTest, OlderAndNewerRowsAreRead)
{
	start();
	ASSERT_TRUE(saveChangedUnits());
	const auto store = [](SystemId system, const Value& row)
	{
		LocalDB.SaveBlobObj(
			"INSERT OR REPLACE INTO " + tableOf(static_cast<int>(system)) + " VALUES(-1, ?);", row);
	};
	store(SYS_BASIC, Value::Record{{"Money", 7}, {"PlayerFlag", 1}, {"FieldOfLaterDays", 3}});
	store(SYS_MAP, Value::List{1, 1001, 1001, 500});                        // written before there were stars
	store(SYS_PACKAGE, Value::List{1, booster, booster, 2, 0, 0, "later"}); // written by a later version
	store(SYS_ACTIVITY, Value::List{0});
	EXPECT_TRUE(start());
	EXPECT_EQ(basic().Money, 7);
	EXPECT_EQ(basic().MaxStamina, 30);
	EXPECT_EQ(player().mMapMgr.getUnit(1001)->scorePve, 500);
	EXPECT_EQ(player().mMapMgr.getUnit(1001)->honorPve, -1);
	EXPECT_EQ(player().mPackageMgr.getUnit(booster)->Count, 2);

	store(SYS_MAP, Value::List{2, 1001, 1001, 500});
	EXPECT_FALSE(start());
}

// The server's data takes the place of the player's, and it knows of no missions.
TEST_F(SavingTest, WhatTheServerDoesNotKeepOutlivesAReset)
{
	start();
	g_client.GoToGame();
	g_client.OnConnect();
	g_client.status.netStatus = NET_OK;
	player().mMissionMgr.RescueMissionTrigger(1008, wallSeconds());
	const std::int64_t card = player().mArmyMgr.unit.card;
	ASSERT_TRUE(saveChangedUnits());

	const std::int64_t reset = cGetMessageCode("P_C_ResetPlayerDataResp");
	Packet basic_record({static_cast<int>(SYS_BASIC), cGetMessageCode("init"), 0, Value::List(), false});
	while (!basic_record.atEnd())
		basic_record.read();
	packUnit(basic_record, BasicRecord{.Money = 70, .PacketId = 4});
	DISPATCH_NET(0, Value::List{reset, 1025});
	DISPATCH_NET(
		0, Value::List{cGetMessageCode("P_C_HandlePlayerInfoEventResp"), 0, 4, basic_record.dataTab});
	DISPATCH_NET(0, Value::List{reset, ERROR_SUCCESS});
	player().mMissionMgr.RescueMissionComplete(1009, wallSeconds(), 3);
	ASSERT_TRUE(saveChangedUnits());

	ASSERT_TRUE(start());
	EXPECT_EQ(basic().Money, 70);
	EXPECT_EQ(player().mMissionMgr.units.size(), 7u);
	EXPECT_EQ(player().mMissionMgr.getUnit(10001)->isDone, MISSION_DONE);
	EXPECT_EQ(player().mArmyMgr.unit.card, card);
}
