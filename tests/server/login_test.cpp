// The way into the game with a server and without one, and what becomes of the player in between.
#include "server/server_fixture.h"

#include "core/chance.h"
#include "core/log.h"
#include "engine/scene/scenes.h"
#include "player/link/device_ids.h"
#include "player/storage/local_db.h"
#include "rules/protocol/result_codes.h"
#include "rules/shop/gifts.h"
#include "runtime/screens/account.h"
#include "runtime/state/tables.h"

#include <chrono>
#include <thread>

struct LoginTest : ServerTest
{
	~LoginTest() override { wantLink(true); }

	void startAs(bool signs_in)
	{
		signed_in = signs_in;
		startGame();
	}
	// The link stays up, and nothing comes over it any more.
	void silenceAfterTheWorldsAnswer()
	{
		setNetworkConditions({.delay = 0.1});
		for (int frame = 0; frame < 200 && g_client.status.netConnectTime != 0; ++frame)
			playFrame(0.02);
		setNetworkConditions({.delay = 1000});
	}
	std::string name() { return player().mPlayerBase.GetPlayerName(); }
	void rename(const std::string& to)
	{
		player().mPlayerBase.sendSetPlayerName(to);
		pass(2);
	}
};

TEST_F(LoginTest, EntersAtOnceWithAServerAndAfterAWhileWithoutOne)
{
	startGame();
	pass(1);
	EXPECT_TRUE(inGame());
	EXPECT_TRUE(CheckNetConnected());
	EXPECT_GT(g_client.getAccountId(), 0);

	reachable(false);
	startGame();
	pass(15);
	EXPECT_FALSE(inGame());
	pass(2);
	EXPECT_TRUE(inGame());

	wantLink(false);
	startGame();
	pass(0.1);
	EXPECT_TRUE(inGame());
}

TEST_F(LoginTest, WhoFindsNoServerAtAFriendsIsToldSoOnce)
{
	static int told;
	told = 0;
	setLogListener([](const std::string& line)
		{ told += line.starts_with("No game server answers at somsri:21000, so the game plays without"); });
	reachable(false);
	for (const auto& [where, times] : {std::pair("", 0), {"somsri", 1}, {"somsri", 1}})
	{
		visited = where;
		startGame();
		pass(17);
		EXPECT_TRUE(inGame());
		EXPECT_EQ(told, times) << where;
	}
	setLogListener(nullptr);
}

// The way that players use: real connections, at the address that the server was given.
TEST_F(LoginTest, EntersOverTheNetworkToo)
{
	startGame();
	openOwnServer(folder, true, "127.0.0.2");
	DefaultServerInf();
	beginLogin(LOGIN_TYPE_GUEST);
	for (int tries = 0; tries < 5000 && !inGame(); ++tries)
	{
		playFrame(0.001);
		std::this_thread::sleep_for(std::chrono::milliseconds(1));
	}
	EXPECT_TRUE(inGame());
	EXPECT_TRUE(CheckNetConnected());
}

// Each sign is a step. S and N are starts with a server and without one, after the game was closed properly;
// K and L are the same after a crash. At + and - the server comes and goes while the game runs. Whatever
// their order, the player's last name is there in the end, on both sides.
TEST_F(LoginTest, NothingIsLostWhenServersComeAndGo)
{
	for (const std::string order :
		{"N+", "NS", "NNS", "NL+S", "S-N", "S-L+", "SNS", "S-+", "SN+NS", "N+-K", "NKLS"})
	{
		SCOPED_TRACE(order);
		newPhone();
		std::string name;
		for (const char step : order)
		{
			if (step == '+' || step == '-')
				reachable(step == '+');
			else
			{
				reachable(step == 'S' || step == 'K');
				step == 'S' || step == 'N' ? closeGame() : startGame();
			}
			pass(20);
			ASSERT_TRUE(inGame()) << "at " << step;
			const std::string found = player().mPlayerBase.GetPlayerName();
			EXPECT_EQ(found, name.empty() ? found : name) << "at " << step; // a new player's name is drawn
			EXPECT_NE(found, "");
			name += step;
			player().mPlayerBase.sendSetPlayerName(name);
			pass(2);
		}
		reachable(true);
		pass(20);
		EXPECT_EQ(kept().profile.playerName, name);
		EXPECT_EQ(kept().basic.PacketId, basic().PacketId);
		EXPECT_EQ(player().mPacketCache.allPacketCount(), 0);
	}
}

// A login can break at any of its steps. The player is let in all the same, and what was played is kept.
TEST_F(LoginTest, BreaksAtAnyStepWithoutLoss)
{
	for (const char* refused :
		{"C_A_HandleClientLoginRequest", "C_G_HandleClientLoginGate", "C_W_HandleClientLoginPlayer"})
		for (const bool played_before : {false, true})
		{
			SCOPED_TRACE(refused);
			newPhone();
			if (played_before)
			{
				reachable(false);
				startGame();
				pass(20);
				player().mPlayerBase.sendSetPlayerName("before");
				pass(1);
				reachable(true);
			}
			startGame();
			ownServer()->refuseNext(refused, 34);
			pass(0.5);
			ASSERT_TRUE(inGame());
			EXPECT_EQ(player().mPlayerBase.GetPlayerName() == "before", played_before);
			player().mPlayerBase.sendSetPlayerName("after");
			pass(0.6);
			reachable(false);
			startGame(); // a crash, before the server knows
			pass(20);
			EXPECT_EQ(player().mPlayerBase.GetPlayerName(), "after");
			reachable(true);
			pass(5);
			EXPECT_EQ(kept().profile.playerName, "after");
		}
}

TEST_F(LoginTest, OnlyWhoHoldsTheTokenIsLetIn)
{
	startGame();
	pass(1);
	const std::int64_t account = g_client.getAccountId();
	std::vector<Value> answers;
	bool closed = false;
	const auto come = [&]
	{
		return ownServer()->connected({.send =
										   [&](const std::string& bytes)
			{
				FrameReader reader;
				reader.take(bytes);
				answers.push_back(reader.next()->values);
			},
			.close = [&] { closed = true; }});
	};
	int stranger = come();
	const auto ask = [&](std::string_view name, Value::List values)
	{
		values.insert(values.begin(), cGetMessageCode(name));
		ownServer()->received(stranger, packFrame({Value::List{5, 0, account}, values}));
	};
	ask("C_P_RequestPlayerData", {g_client.GetPlayerId(), true});
	EXPECT_TRUE(answers.empty() && closed);
	stranger = come();
	ask("C_G_HandleClientLoginGate", {g_client.GetUID() + 1});
	ask("C_A_HandleClientLoginRequest", {0, "a device", 1, 0, 0, 0, "a device", 1, "", 0, 0, 3, ""});
	ASSERT_EQ(answers.size(), 2u);
	EXPECT_EQ(answers[0][1].whole(), LOGIN_GATE_UID_NOT_MATCH);
	EXPECT_EQ(answers[1][1].whole(), LOGIN_ACCOUNT_NOT_EXIST);
}

// A guest who signs in brings the progress along; the same identity on another device takes the account over,
// and the first one is told.
TEST_F(LoginTest, ASocialIdentityTakesGuestAndAccountAlong)
{
	startGame();
	pass(1);
	ASSERT_TRUE(
		player().mMapMgr.UploadPVE({.level = 1001, .score = 9000, .moves = 9, .time = wallSeconds()}));
	pass(2);

	startAs(true);
	pass(40);
	EXPECT_FALSE(inGame()); // the question waits
	LoginWexinCallBack(true);
	pass(1);
	EXPECT_TRUE(inGame());
	EXPECT_EQ(player().mBasicInfo.getFirstMaxMapID(), 1002);
	EXPECT_EQ(kept().basic.MaxMap, 1002);
	EXPECT_NE(name(), "");
	const std::int64_t account = g_client.getAccountId();

	// The other device knows the server, and nothing else is the same.
	dropPlayerData();
	std::filesystem::remove_all(folder / "localdata");
	std::filesystem::remove(folder / "device_id");
	PhoneSetup other;
	other.folder = folder;
	openPhone(other);
	startAs(true);
	pass(1);
	EXPECT_FALSE(inGame());
	LoginWexinCallBack(true);
	pass(1);
	EXPECT_TRUE(inGame());
	EXPECT_EQ(g_client.getAccountId(), account);
	EXPECT_EQ(player().mBasicInfo.getFirstMaxMapID(), 1002);
}

TEST_F(LoginTest, AGuestWhoHasJoinedAnAccountPlaysOnWithoutALink)
{
	startGame();
	pass(1);
	rename("guest");
	signIn();
	EXPECT_NE(name(), "guest");
	reachable(false);
	for (const std::string before : {"guest", "later"})
	{
		startAs(false);
		pass(17);
		EXPECT_EQ(name(), before);
		rename("later");
	}
	reachable(true);
	pass(5);
	EXPECT_EQ(name(), "later");
	EXPECT_EQ(kept().profile.playerName, "later");
}

// The device has no data of a social identity that has never played here, so the player may choose again.
TEST_F(LoginTest, AFirstSocialLoginThatFailsLeadsBackToTheLoginScreen)
{
	startGame();
	g_client.DisconnectServer();
	SetBindUUIDWithFile("3f2b8c1e-0000-4000-8000-123456789abc");
	const NodePtr login = std::make_shared<Node>();
	runScene(login);
	const auto signIn = [&](double seconds)
	{
		const NodePtr wait_screen = std::make_shared<Node>();
		SceneTable.loginWaitScene = wait_screen;
		pushScene(wait_screen);
		beginLogin(LOGIN_TYPE_FACEBOOK);
		pass(seconds);
		return runningScene() == wait_screen;
	};
	ownServer()->refuseNext("C_A_HandleClientLoginRequest", 34);
	EXPECT_FALSE(signIn(1));
	EXPECT_EQ(runningScene(), login);
	reachable(false);
	EXPECT_FALSE(signIn(17));
	EXPECT_EQ(runningScene(), login);
	EXPECT_FALSE(inGame());
	reachable(true);
	signIn(1);
	EXPECT_TRUE(inGame());
}

// What that login has learnt about the account is not true of the guest who plays instead.
TEST_F(LoginTest, AGuestAfterAFailedSocialLoginIsThereAgainNextTime)
{
	startAs(true);
	ownServer()->refuseNext("C_G_HandleClientLoginGate", 34);
	pass(1);
	ASSERT_FALSE(inGame());
	reachable(false);
	beginLogin(LOGIN_TYPE_GUEST);
	pass(17);
	ASSERT_TRUE(inGame());
	rename("guest");
	signed_in = false;
	closeGame();
	pass(17);
	EXPECT_EQ(name(), "guest");
	reachable(true);
	pass(5);
	EXPECT_EQ(kept().profile.playerName, "guest");
}

TEST_F(LoginTest, NobodyWaitsForEverForDataThatNeverComes)
{
	for (const std::string known_as : {"", "known"}) // a new account first
	{
		startGame();
		silenceAfterTheWorldsAnswer();
		pass(14);
		EXPECT_FALSE(inGame());
		pass(2);
		ASSERT_TRUE(inGame());
		EXPECT_TRUE(known_as.empty() || name() == known_as);
		setNetworkConditions({});
		cutConnections();
		rename("known");
		pass(20);
		EXPECT_EQ(kept().profile.playerName, "known");
	}

	// The answer to a merge never comes. There is no data to play with, so the player may choose again.
	startAs(true);
	pass(1);
	setNetworkConditions({.delay = 1000});
	LoginWexinCallBack(true);
	pass(14);
	EXPECT_EQ(g_client.GetLoginStatus(), NET_WECHAT_MERGER);
	pass(2);
	EXPECT_EQ(g_client.GetLoginStatus(), NET_NONE);
	EXPECT_EQ(LoginWexinFlag, MergeOutcome::none);
}

// The new player who has played meanwhile may have done less than the account, or more. The numbers of his
// operations must never count as the account's.
TEST_F(LoginTest, AKnownAccountComesBackToAnEmptyDeviceDuringPlay)
{
	for (const int deeds : {0, 8})
	{
		newPhone();
		startGame();
		pass(1);
		rename("known");
		dropPlayerData();
		std::filesystem::remove_all(folder / "localdata");
		reachable(false);
		startGame();
		pass(17);
		for (int deed = 0; deed < deeds; ++deed)
			rename("stand-in");
		reachable(true);
		pass(5);
		EXPECT_EQ(name(), "known");
		EXPECT_EQ(kept().profile.playerName, "known");
		rename("back");
		EXPECT_EQ(kept().profile.playerName, "back");
		reachable(false);
		startGame();
		pass(17);
		EXPECT_EQ(name(), "back");
		reachable(true);
	}
}

// One device wins a pack while the other plays on: without a link, or over one that has died unnoticed, so
// that all is sent and nothing arrives. Whichever has counted further, the pack is there once, and nothing of
// the other's is lost.
TEST_F(LoginTest, TwoDevicesOnOneAccountLoseNothing)
{
	struct Case
	{
		const char* name;
		NetworkConditions link_of_first = {.delay = 10'000};
		int deeds_elsewhere = 6;
		std::function<void()> meanwhile = [] {};
	};
	const auto forgetWhoHasPlayed = [](PlayerData& data)
	{
		Value::Record stored = data.stored().record();
		stored.erase("taken");
		data = PlayerData::read(stored).value();
	};
	const Case cases[] = {
		{"no link, behind", {.reachable = false}, 1},
		{"no link, ahead", {.reachable = false}},
		{"silent, behind", {.delay = 10'000}, 1},
		{"silent, ahead"},
		{"the server's file is lost", {.delay = 10'000}, 6, loseOwnServersFile},
		{"an earlier server's file", {.delay = 10'000}, 6,
			[&] { ownServer()->changeLastPlayer(forgetWhoHasPlayed); }},
	};
	for (const Case& c : cases)
	{
		SCOPED_TRACE(c.name);
		newPhone();
		setNetworkConditions({});
		takeDevice("phone");
		signIn();
		setNetworkConditions(c.link_of_first);
		for (const int face : {1, 2, 3})
			player().mPlayerBase.sendSetFaceImage(face);
		player().mBasicInfo.WeXinAward();
		const std::int64_t coins = basic().Money;
		ASSERT_GT(coins, 0);
		pass(2);

		takeDevice("tablet");
		setNetworkConditions({});
		signIn();
		for (int deed = 0; deed < c.deeds_elsewhere; ++deed)
			rename("tablet");
		c.meanwhile();
		pass(5);

		for (const char* device : {"phone", "tablet", "phone"})
		{
			takeDevice(device);
			signIn();
			EXPECT_EQ(name(), "tablet") << device;
			EXPECT_EQ(basic().Money, coins) << device;
			EXPECT_EQ(kept().basic.Money, coins) << device;
			EXPECT_EQ(basic().PacketId, kept().basic.PacketId) << device;
		}
	}
}

// As after a power cut that took the last saves.
TEST_F(LoginTest, AServerThatIsAheadIsAskedForItsData)
{
	const auto copy = [this](const char* from, const char* to)
	{
		closePlayerData();
		std::filesystem::remove_all(folder / to);
		std::filesystem::copy(folder / from, folder / to);
		startGame();
	};
	startGame();
	pass(2);
	copy("localdata", "earlier");
	pass(1);
	for (const char* later : {"a", "b", "later"})
		rename(later);
	reachable(false);
	copy("earlier", "localdata");
	pass(17);
	player().mBasicInfo.WeXinAward();
	const std::int64_t coins = basic().Money;
	reachable(true);
	pass(5);
	EXPECT_EQ(name(), "later");
	EXPECT_EQ(basic().Money, coins);
	EXPECT_EQ(kept().basic.Money, coins);
}

// The link breaks or falls silent during a reset, or the game is closed. What is done meanwhile still counts.
TEST_F(LoginTest, AResetThatBreaksOffLeavesThePlayerWhole)
{
	const std::function<void()> endings[] = {cutConnections, [this] { pass(15); },
		[this]
		{
			closePlayerData();
			startGame();
		}};
	for (const auto& end : endings)
	{
		newPhone();
		startGame();
		pass(1);
		rename("whole");
		DISPATCH_NET(0, Value::List{cGetMessageCode("P_C_ResetPlayerDataResp"), MIN_MAPID});
		player().mBasicInfo.WeXinAward();
		const std::int64_t coins = basic().Money;
		pass(1);
		EXPECT_FALSE(saveChangedUnits());
		EXPECT_EQ(kept().basic.Money, 0);
		end();
		pass(5);
		EXPECT_EQ(name(), "whole");
		EXPECT_EQ(basic().Money, coins);
		EXPECT_EQ(kept().basic.Money, coins);
		EXPECT_TRUE(saveChangedUnits());
	}
}

TEST_F(LoginTest, WhatWasPlayedWithoutAnAccountGoesToTheFirstOneOnly)
{
	reachable(false);
	startGame();
	pass(17);
	player().mBasicInfo.WeXinAward();
	const std::int64_t coins = basic().Money;
	pass(1);
	reachable(true);
	signIn();
	EXPECT_EQ(kept().basic.Money, coins);

	startAs(false); // in a new account
	pass(2);
	EXPECT_EQ(basic().Money, 0);
	EXPECT_EQ(kept().basic.Money, 0);
	EXPECT_GT(kept().account.RegistTime, 0); // told while the device's rows were being loaded
}

// The device no longer knows whose data it holds; the server does.
TEST_F(LoginTest, TheServersDataComesBackWhenTheDeviceForgetsWhoPlays)
{
	startGame();
	pass(1);
	player().mPlayerBase.sendSetPlayerName("kept");
	pass(2);
	const std::int64_t account = g_client.getAccountId();
	std::vector<DatabaseRow> rows;
	LocalDB.SynQuery("UPDATE ACC_CONF SET data = x'00';", rows);
	startGame();
	pass(2);
	EXPECT_TRUE(inGame());
	EXPECT_EQ(g_client.getAccountId(), account);
	EXPECT_EQ(player().mPlayerBase.GetPlayerName(), "kept");
}

// Whatever bytes come, both sides stay up; what is no message ends the connection that it came over.
TEST_F(LoginTest, SurvivesAnyBytes)
{
	seedChance(7);
	startGame();
	pass(1);
	const std::string message = packFrame({Value::List{5, 0, g_client.getAccountId()},
		Value::List{cGetMessageCode("C_P_HandlePlayerInfoEventRequest"), 1, true, Value::List{1, 2, 3, 4}}});
	for (int round = 0; round < 300; ++round)
	{
		std::string bytes =
			message.substr(0, static_cast<std::size_t>(randomUpTo(static_cast<int>(message.size()))));
		for (int changes = randomBetween(0, 3); changes > 0; --changes)
			bytes[static_cast<std::size_t>(randomUpTo(static_cast<int>(bytes.size()))) - 1] =
				static_cast<char>(randomBetween(0, 255));
		const int guest = ownServer()->connected({.send = [](const std::string&) {}, .close = [] {}});
		ownServer()->received(guest, bytes);
		ownServer()->received(guest, message);
		ownServer()->disconnected(guest);

		FrameReader reader;
		reader.take(bytes);
		while (const std::optional<Frame> frame = reader.next())
			DISPATCH_NET(frame->header, frame->values);
	}
	player().mPlayerBase.sendSetPlayerName("here");
	pass(5);
	EXPECT_EQ(kept().profile.playerName, "here");
}

TEST_F(LoginTest, TellsWhoeverAsksWhatIsNewAndWhatIsOn)
{
	std::string answer;
	const auto ask = [&answer](const std::string& question)
	{
		answer.clear();
		const int guest = ownServer()->connected(
			{.send = [&answer](const std::string& bytes) { answer += bytes; }, .close = [] {}});
		ownServer()->received(guest, question.substr(0, 9)); // in two parts
		ownServer()->received(guest, question.substr(9));
		ownServer()->disconnected(guest);
		return answer.substr(0, answer.find('\r'));
	};
	EXPECT_EQ(ask("GET /version HTTP/1.1\r\n\r\n"), "HTTP/1.1 200 OK");
	EXPECT_NE(answer.find("\"checking\": 0"), std::string::npos);
	EXPECT_EQ(ask("GET /activities HTTP/1.1\r\n\r\n"), "HTTP/1.1 200 OK");
	EXPECT_EQ(ask("GET /../local.key HTTP/1.1\r\n\r\n"), "HTTP/1.1 404 Not Found");
	EXPECT_EQ(ask("GET /" + std::string(5000, 'a')), "");
}
