// Whatever becomes of a server, and whichever the device visits: no player that it holds is lost.
#include "server/both_sides.h"

#include "core/files.h"
#include "player/link/account_origins.h"
#include "player/link/device_ids.h"
#include "rules/calendar.h"
#include "rules/cooldown_ids.h"
#include "rules/events/event_draws.h"
#include "runtime/screens/account.h"

namespace fs = std::filesystem;

struct LostServerTest : BothSidesTest
{
	fs::path file() const { return folder / visited / "server.db"; }
	std::string name() { return player().mPlayerBase.GetPlayerName(); }

	void enter()
	{
		startGame();
		pass(20);
		ASSERT_TRUE(inGame());
	}
	void enterAt(const std::string& friends_name)
	{
		visited = friends_name;
		enter();
	}
	void leave()
	{
		closePlayerData();
		closeOwnServer();
	}
	// A new name, and the next level won.
	void play(const std::string& as)
	{
		player().mPlayerBase.sendSetPlayerName(as);
		const int level = static_cast<int>(basic().MaxMap);
		ASSERT_TRUE(
			player().mMapMgr.UploadPVE({.level = level, .score = 90000, .moves = 9, .time = wallSeconds()}));
		pass(2);
	}
	void playWithoutLink(const std::string& as)
	{
		reachable(false);
		play(as);
		leave();
		reachable(true);
	}
	void expectPlayer(const std::string& as, int levels_won)
	{
		EXPECT_EQ(name(), as);
		EXPECT_EQ(basic().MaxMap, MIN_MAPID + levels_won);
		expectBothSidesAgree();
	}
	// Leaves the folder as earlier versions did, which did not note from which server each account comes.
	void forgetOrigins()
	{
		leave();
		DatabaseFile database;
		ASSERT_TRUE(database.open(folder / "localdata/local.data"));
		ASSERT_TRUE(database.exec(std::string("DROP TABLE ") + account_origins_table));
	}
	void spoil(std::size_t from, std::size_t length)
	{
		std::string bytes = readFile(file()).value();
		replaceFile(file(), bytes.replace(from, length, length, 'x'));
	}
	void changeFile(const std::string& sql)
	{
		DatabaseFile database;
		ASSERT_TRUE(database.open(file()) && database.exec(sql));
	}
};

TEST_F(LostServerTest, TheOwnServerGetsThePlayerBack)
{
	struct Case
	{
		const char* name;
		std::function<void()> mishap;
		bool is_put_aside = false;
	};
	const auto restore = [this] { fs::rename(folder / "copy", file()); };
	const Case cases[] = {
		{"removed", [this] { fs::remove(file()); }},
		{"no database", [this] { spoil(0, 100); }, true},
		{"a page of rubbish", [this] { spoil(4096, 4096); }, true},
		{"the player's row is rubbish", [this] { changeFile("UPDATE players SET data = x'c1';"); }},
		{"an older copy", restore},
		{"the number is a stranger's now", [this] { changeFile("UPDATE players SET who = 'stranger';"); }},
	};
	for (const Case& c : cases)
		for (const std::string how : {"", "queue", "signed in, queue", "old folder", "old folder, queue"})
		{
			SCOPED_TRACE(c.name + (": " + how));
			newPhone();
			signed_in = how.starts_with("signed in");
			enter();
			play("early");
			leave();
			fs::copy_file(file(), folder / "copy");
			enter();
			play("late");
			const bool waits = how.ends_with("queue");
			waits ? playWithoutLink("late") : play("late");
			leave();
			if (how.starts_with("old folder"))
				forgetOrigins();
			c.mishap();

			startGame(); // and is killed at once
			enter();
			expectPlayer("late", 3);
			EXPECT_EQ(fs::exists(folder / "server.db.damaged1"), c.is_put_aside);
			play("later");
			enter();
			expectPlayer("later", 4);
		}
}

TEST_F(LostServerTest, AlsoInTheMiddleOfPlay)
{
	enter();
	play("before");
	const std::int64_t id = g_client.GetPlayerId();
	player().mBasicInfo.WeXinAward();
	const std::int64_t coins = basic().Money;
	loseOwnServersFile();
	player().mPlayerBase.sendSetPlayerName("after");
	pass(5);
	expectPlayer("after", 1);
	EXPECT_EQ(basic().Money, coins);
	EXPECT_EQ(g_client.GetPlayerId(), id);
}

TEST_F(LostServerTest, AnOlderCopyTakesNothingThatCameWithoutANumber)
{
	enter();
	leave();
	fs::copy_file(file(), folder / "copy");
	enter();
	ownServer()->changeLastPlayer([](PlayerData& data) { data.basic.Gold = 500; });
	pass(1);
	leave();
	fs::rename(folder / "copy", file());
	enter();
	EXPECT_EQ(basic().Gold, 500);
	expectBothSidesAgree();
}

TEST_F(LostServerTest, ALockedFileIsNotDamaged)
{
	enter();
	play("mine");
	leave();
	{
		DatabaseFile other_program;
		ASSERT_TRUE(other_program.open(file()));
		enter();
		EXPECT_FALSE(CheckNetConnected());
		play("meanwhile");
	}
	pass(20); // the server tries again, without a new start
	expectPlayer("meanwhile", 2);
	enter();
	expectPlayer("meanwhile", 2);
	EXPECT_FALSE(fs::exists(folder / "server.db.damaged1"));
}

// All of them give out the same first number here.
TEST_F(LostServerTest, EachServerHasAPlayerOfItsOwn)
{
	for (const bool social : {false, true})
	{
		newPhone();
		signed_in = social;
		enterAt("");
		play("home");
		playWithoutLink("home");
		for (const char* friends_name : {"mali", "noi"})
		{
			enterAt(friends_name);
			EXPECT_EQ(basic().MaxMap, MIN_MAPID);
			playWithoutLink(friends_name);
		}
		reachable(false);
		enterAt("");
		EXPECT_EQ(name(), "home");
		reachable(true);
		enterAt("mali");
		expectPlayer("mali", 1);
		enterAt("");
		expectPlayer("home", 2);
		enterAt("noi");
		expectPlayer("noi", 1);
	}
}

TEST_F(LostServerTest, AFriendsServerThatAnswersLateTakesNothingFromHome)
{
	enter();
	play("home");
	reachable(false);
	enterAt("mali");
	play("still home");
	reachable(true);
	pass(5);
	EXPECT_EQ(basic().MaxMap, MIN_MAPID);
	play("guest");
	expectPlayer("guest", 1);
	enterAt("");
	expectPlayer("still home", 2);
}

// The player who has begun a level also gets its result, and till then the friend's server hears nothing of him.
TEST_F(LostServerTest, AFriendsServerThatComesInTheMiddleOfALevelWaitsForItsEnd)
{
	constexpr std::int64_t lucky_gold = 1; // a row of the wheel
	setWallTime(static_cast<double>(localTime(2026, 3, 20, 9)));
	enter();
	play("home");
	reachable(false);
	enterAt("mali");
	player().mPackageMgr.getActivityGift(luckyPrize(lucky_gold)->reward, lucky_gold);
	{
		const OpenLevel level;
		reachable(true);
		pass(60);
		player().mSocialMgr.RequestGetFriendMapRank(MIN_MAPID);
		play("still home");
		EXPECT_TRUE(kept().untouched);
	}
	pass(5);
	play("guest");
	expectPlayer("guest", 1);
	enterAt("");
	expectPlayer("still home", 2);
	EXPECT_EQ(basic().Gold, luckyPrize(lucky_gold)->reward.gold);
}

TEST_F(LostServerTest, AFriendsEmptiedServerOverwritesNothing)
{
	enterAt("mali");
	play("first");
	const std::int64_t rows = g_client.getAccountId();
	leave();
	fs::remove(file());
	enter();
	play("second");
	expectPlayer("second", 1);
	EXPECT_NE(g_client.getAccountId(), rows);
	EXPECT_EQ(storedRecordOf<ProfileRecord>(rows, SYS_PLAYER)->playerName, "first");
}

// Even an older copy of a friend's server decides: no goods that it does not know may stay on the device.
TEST_F(LostServerTest, AFriendsOlderCopyLeavesNoGoodsThatOnlyThisDeviceHas)
{
	enterAt("mali");
	play("first");
	leave();
	const std::string older = readFile(file()).value();
	enter();
	ownServer()->changeLastPlayer(
		[](PlayerData& data)
		{
			data.items[110000004] = {.DataId = 110000004, .Count = 3};
			data.cooldowns[COOL_EVENT_NOADS] = permanentCooldown(COOL_EVENT_NOADS, wallSeconds());
		});
	pass(2);
	ASSERT_NE(player().mPackageMgr.getUnit(110000004), nullptr);
	play("second");
	leave();
	replaceFile(file(), older);
	enter();
	expectPlayer("first", 1);
	EXPECT_EQ(player().mPackageMgr.getUnit(110000004), nullptr);
}

// Two servers know the device by one number, and its one set of rows came from the last that it has visited.
TEST_F(LostServerTest, OldRowsStayWithTheServerThatTheyCameFrom)
{
	for (const std::string last : {"", "mali"})
		for (const std::string next : {"", "mali"})
		{
			SCOPED_TRACE("from '" + last + "' to '" + next + "'");
			const auto other = [](const std::string& one) { return one.empty() ? "mali" : ""; };
			newPhone();
			enterAt(other(last));
			play("other");
			leave();
			fs::remove(folder / "localdata/local.data");
			enterAt(last);
			play("last");
			playWithoutLink("last");
			forgetOrigins();
			for (const std::string& server : {next, std::string(other(next))})
			{
				enterAt(server);
				server == last ? expectPlayer("last", 2) : expectPlayer("other", 1);
			}
		}
}

TEST_F(LostServerTest, AnOldFolderThatOnlyKnowsAFriendKeepsItsQueueForThatFriend)
{
	enterAt("mali");
	play("guest");
	playWithoutLink("guest");
	forgetOrigins();
	enterAt("");
	play("home");
	enterAt("mali");
	expectPlayer("guest", 2);
}
