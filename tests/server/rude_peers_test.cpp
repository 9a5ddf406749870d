// A peer that sends nonsense, or nothing, loses its connection. It does no harm to anybody else.
#include "server/server_fixture.h"

#include "rules/define.h"
#include "rules/protocol/login_check.h"
#include "rules/protocol/result_codes.h"
#include "rules/protocol/web_form.h"
#include "server/listener.h"
#include "server/operations/tables.h"

#include <asio.hpp>

#include <limits>

namespace
{
std::string message(std::string_view name, Value::List values, std::int64_t account = 0)
{
	values.insert(values.begin(), cGetMessageCode(name));
	return packFrame({Value::List{0, 0, account}, values});
}

std::string login(const std::string& word, const std::string& device = "peer")
{
	const std::int64_t check = loginCheckValue(device, word);
	return message(
		"C_A_HandleClientLoginRequest", {0, device, check, 0, 0, 0, device, check, "", 0, 0, 3, ""});
}

std::string times(int count, const std::string& bytes)
{
	std::string all;
	while (count-- > 0)
		all += bytes;
	return all;
}

int log_lines = 0;
}

struct RudePeersTest : ServerTest
{
	~RudePeersTest() override { setLogListener(nullptr); }

	static void logInAgain(int peer) // in the place of the game
	{
		ownServer()->received(
			peer, message("C_G_HandleClientReconnectGate", {g_client.GetUID()}, g_client.getAccountId()));
	}
	static std::string batch(
		int count, SystemId system, std::string_view operation, const Value& argument, std::int64_t taken = 0)
	{
		Value::List values = {g_client.GetPlayerId(), true};
		for (std::int64_t number = taken + 1; number <= taken + count; ++number)
			values.push_back(
				Value::List{number, static_cast<int>(system), cGetMessageCode(operation), 1, argument});
		return message("C_P_HandlePlayerInfoEventRequest", values, g_client.getAccountId());
	}
	// Whether the server hangs up on it.
	static bool isShownOut(const std::string& bytes, bool as_player, bool is_local = true)
	{
		bool closed = false;
		const int peer = ownServer()->connected(
			{.send = [](const std::string&) {}, .close = [&closed] { closed = true; }, .is_local = is_local});
		if (as_player)
			logInAgain(peer);
		ownServer()->received(peer, bytes);
		ownServer()->disconnected(peer);
		return closed;
	}
};

TEST_F(RudePeersTest, NonsenseEndsTheConnectionAndFillsNoLog)
{
	startGame();
	pass(1);
	const auto unheard = [](int count, const Value& argument = "name")
	{ return batch(count, SYS_PLAYER, "unheard of", argument); };
	const auto asIf = [](std::int64_t account)
	{ return message("C_P_HandlePlayerInfoEventRequest", {g_client.GetPlayerId(), true}, account); };
	const std::string report = std::string("POST ") + UpLoadUrl + " HTTP/1.0\r\n";
	const struct
	{
		const char* name;
		std::string bytes;
		bool as_player, is_local, is_nonsense;
	} cases[] = {
		{"a wrong word", login("wrong"), false, true, false},
		{"wrong words without end", times(50, login("wrong")), false, true, true},
		{"an unknown message", message("unheard of", {}), false, true, true},
		{"a long frame from a stranger", std::string("\0\1\0\0", 4), false, true, true},
		{"a question before the login", asIf(0), false, true, true},
		{"one in another's name", asIf(g_client.getAccountId() + 1), true, true, true},
		{"no question", "PUT /version", false, true, true},
		{"a report", report, false, true, false},
		{"a report from elsewhere", report, false, false, true},
		{"a game's batch", unheard(5), true, true, false},
		{"a longer one", unheard(6), true, true, true},
		{"an endless list", unheard(1, Value::List(20'000, 0)), true, true, true},
	};
	setLogListener([](const std::string&) { ++log_lines; });
	for (const auto& c : cases)
	{
		EXPECT_EQ(isShownOut(c.bytes, c.as_player, c.is_local), c.is_nonsense) << c.name;
		log_lines = 0;
		isShownOut(c.bytes, c.as_player, c.is_local);
		EXPECT_EQ(log_lines, 0) << c.name;
	}
	EXPECT_EQ(kept().basic.PacketId, 5);
}

// The server works on the thread that draws the host's window.
TEST_F(RudePeersTest, FiveQuestionsInOneMessageAreRefusedOneAtATime)
{
	startGame();
	pass(1);
	const int peer = ownServer()->connected({.send = [](const std::string&) {}, .close = [] {}});
	logInAgain(peer);
	ownServer()->endWorkAt({}); // it is late already
	const std::int64_t taken = kept().basic.PacketId;
	ownServer()->take(peer, batch(5, SYS_SOCIAL, "getGlobleMapRank", MIN_MAPID, taken));
	for (std::int64_t number = taken + 1; number <= taken + 5; ++number)
	{
		EXPECT_TRUE(ownServer()->serveNext(peer));
		EXPECT_EQ(kept().basic.PacketId, number);
		EXPECT_EQ(kept().verdicts.at(number)[2], Value(ERROR_INDEX));
	}
	EXPECT_FALSE(ownServer()->serveNext(peer));
	ownServer()->disconnected(peer);
}

// The sanitizers notice an overflow by themselves. Without them it shows as a time that is out of all bounds.
TEST_F(RudePeersTest, NoNumberOverflows)
{
	using Limits = std::numeric_limits<std::int64_t>;
	constexpr std::size_t most_arguments = 6;
	for (const OperationTable table : operationTables())
		for (const KnownOperation& known : table)
			for (const Value& extreme : Value::List{Limits::max(), Limits::min(), 9.1e18})
				for (const Value& usual : Value::List{1, MIN_MAPID, extreme})
					for (std::size_t place = 0; place < most_arguments; ++place)
					{
						Operation operation{static_cast<int>(known.system), cGetMessageCode(known.name),
							Value::List(most_arguments, usual)};
						operation.arguments[place] = extreme;
						PlayerData data = newPlayerData(1, 0, wallSeconds());
						data.basic.Gold = data.basic.Money = 100'000;
						data.basic.Stamina = 10;
						data.basic.StaminaUpTime = wallSeconds();
						carryOut(operation, data);
						const auto is_a_time = [](std::int64_t time)
						{ return time / 2 >= any_number.least && time / 2 <= any_number.most; };
						ASSERT_TRUE(is_a_time(data.basic.StaminaUpTime)) << known.name;
						for (const auto& [id, record] : data.cooldowns)
							ASSERT_TRUE(is_a_time(record.OccurTime) && is_a_time(record.EndTime))
								<< known.name;
					}
}

// Real connections over the loopback address; the listener is told how much time has passed.
struct ListenerTest : PlayerTest
{
	using Socket = asio::ip::tcp::socket;

	Socket come(const std::string& says = "")
	{
		Socket socket(io);
		socket.connect({asio::ip::make_address("127.0.0.2"), static_cast<unsigned short>(listener.port())});
		asio::write(socket, asio::buffer(says));
		socket.non_blocking(true);
		look(0);
		return socket;
	}
	void look(double seconds)
	{
		listener.poll(server, seconds);
		for (int frame = 0; frame < 200; ++frame)
			listener.poll(server, 0);
	}
	// None when the server has hung up.
	static std::optional<std::string> heard(Socket& socket)
	{
		std::string bytes;
		asio::error_code failed;
		asio::read(socket, asio::dynamic_buffer(bytes), failed);
		return failed == asio::error::would_block ? std::optional(bytes) : std::nullopt;
	}

	asio::io_context io;
	ServerListener listener{any_address, 0};
	GameServer server{{.database = folder / "server.db", .secret_word = "word"}};
};

TEST_F(ListenerTest, WhoDoesNotLogInIsShownOut)
{
	Socket silent = come(), wrong = come(login("wrong")), welcome = come(login("word"));
	Socket asking = come("GET /version HT"), never_done = come("GET /");
	look(9);
	EXPECT_TRUE(heard(silent) && heard(wrong));
	look(2);
	EXPECT_FALSE(heard(silent) || heard(wrong));
	asio::write(asking, asio::buffer(std::string("TP/1.0\r\n\r\n")));
	look(0);
	EXPECT_GT(asking.available(), 0u);
	look(60);
	EXPECT_FALSE(heard(never_done));
	EXPECT_NE(
		heard(welcome).value_or("").find("127.0.0.2"), std::string::npos); // the gate is where it came in
}

TEST_F(ListenerTest, WhoNeverPlayedMakesRoomOnAFullServer)
{
	constexpr int more_than_it_holds = 1010;
	const auto visit = [&](const std::string& device)
	{
		const int peer = server.connected({.send = [](const std::string&) {}, .close = [] {}});
		server.received(peer, login("word", device));
		server.disconnected(peer);
		return server.accountOf({}, device);
	};
	const std::int64_t player = visit("player");
	server.changeLastPlayer([](PlayerData& data) { data.basic.PacketId = 1; });
	for (int stranger = 0; stranger < more_than_it_holds; ++stranger)
		ASSERT_GT(visit("stranger" + std::to_string(stranger)), 0);
	EXPECT_EQ(server.accountOf({}, "player"), player);
	EXPECT_EQ(server.accountOf({}, "stranger0"), 0);
}

TEST_F(ListenerTest, WhoIsAskedForWhileAllPlayersAreReadStaysAsHeIs)
{
	const std::int64_t host = server.adopt({}, "host", 0, newPlayerData(0, 0, wallSeconds()));
	GameServer restarted({.database = folder / "server.db", .secret_word = "word"});
	restarted.player(host)->basic.Gold = 7;
	while (restarted.readAhead())
		;
	EXPECT_EQ(restarted.player(host)->basic.Gold, 7);
}

TEST_F(ListenerTest, SilentConnectionsShutNobodyOut)
{
	std::vector<Socket> silent;
	Socket first = come(login("word"));
	while (silent.size() < 100)
		silent.push_back(come());
	Socket last = come(login("word"));
	EXPECT_NE(heard(first).value_or(""), "");
	EXPECT_NE(heard(last).value_or(""), "");
}
