#include "own_server.h"

#include "account/server_list.h"
#include "core/chance.h"
#include "core/log.h"
#include "core/steps.h"
#include "engine/settings.h"
#include "hand_over.h"
#include "phone/link.h"
#include "player/link/account_origins.h"
#include "player/link/login.h"
#include "rules/protocol/login_check.h"
#include "server/gift_codes.h"
#include "server/listener.h"

#include <sodium.h>

#include <array>
#include <chrono>
#include <memory>
#include <queue>
#include <set>

namespace
{
constexpr const char* database_name = "server.db";
constexpr double look_period = 1.0 / 60; // s
constexpr double news_period = 5;        // s

class NearWire;

ServerSetup server_setup;
std::unique_ptr<ServerListener> listener;
std::unique_ptr<GameServer> server; // holds shares of the connections, so it ends before the listener
Lifetime looking;
std::chrono::steady_clock::time_point last_look;
double since_news = 0; // s
NetworkConditions conditions;
std::set<NearWire*> near_wires;

// Drawn once for each installation; the game and its server read the same setting.
std::string secretWord()
{
	const std::string known = settingText(secret_word_setting);
	if (!known.empty() || sodium_init() < 0)
		return known;
	std::array<unsigned char, 16> bytes = {};
	randombytes_buf(bytes.data(), bytes.size());
	std::array<char, 2 * bytes.size() + 1> word = {};
	setSetting(secret_word_setting, sodium_bin2hex(word.data(), word.size(), bytes.data(), bytes.size()));
	saveSettings();
	return word.data();
}

std::int64_t drawFirstAccount()
{
	const auto choices = static_cast<std::uint32_t>(last_drawn_account - first_drawn_account);
	return first_drawn_account + (sodium_init() < 0 ? 0 : randombytes_uniform(choices));
}

void tellAllNews()
{
	server->passTime();
	while (server->tellNextNews())
		;
}

bool prepareForLogin()
{
	server->reopenStore();
	claimOldRows(*server);
	return handOverPlayers(*server);
}

// A connection within this process.
class NearWire : public Wire
{
public:
	explicit NearWire(WireEvents events) : events_(std::move(events))
	{
		near_wires.insert(this);
		after(conditions.delay, life_, [this] { arrive(); });
	}
	~NearWire() override
	{
		near_wires.erase(this);
		if (server && number_ != 0)
			server->disconnected(number_);
	}

	void send(std::string_view bytes) override
	{
		outward_.emplace(bytes);
		after(conditions.delay, life_,
			[this]
			{
				const std::string sent = takeOldest(outward_);
				if (server)
					server->received(number_, sent);
			});
	}

	void cut()
	{
		if (server && number_ != 0)
			server->disconnected(std::exchange(number_, 0));
		life_.renew();
		after(0, life_, [this] { std::function<void()>(events_.lost)(); });
	}

private:
	void arrive()
	{
		const bool up = server && conditions.reachable;
		if (up)
			number_ = server->connected(
				{.send = [this](const std::string& bytes) { bring(bytes); }, .close = [this] { cut(); }});
		std::function<void(bool)>(events_.answered)(up);
	}

	void bring(const std::string& bytes)
	{
		const double late = conditions.disorder > 0 ? conditions.disorder * randomFraction() : 0;
		inward_.push(bytes);
		after(conditions.delay + late, life_,
			[this] { std::function<void(std::string_view)>(events_.received)(takeOldest(inward_)); });
	}

	// However the delays vary, nothing on one connection overtakes.
	static std::string takeOldest(std::queue<std::string>& way)
	{
		std::string bytes = std::move(way.front());
		way.pop();
		return bytes;
	}

	std::queue<std::string> outward_;
	std::queue<std::string> inward_;
	WireEvents events_; // called as copies: the call may drop this wire
	Lifetime life_;
	int number_ = 0; // by which the server knows it
};
}

void openOwnServer(const std::filesystem::path& folder, bool over_network, const std::string& address)
{
	closeOwnServer();
	std::error_code failed;
	std::filesystem::create_directories(folder, failed);
	std::int64_t port = usual_port;
	if (over_network)
	{
		listener = std::make_unique<ServerListener>(address, usual_port);
		port = listener->port();
		if (port != usual_port)
			force_print("Port", usual_port, "is taken: this game's own server answers at port", port);
	}
	server_setup = {.database = folder / database_name,
		.secret_word = secretWord(),
		.gate_host = address,
		.gate_port = port,
		// Scenarios name players by their ids, which must not change.
		.first_account = over_network ? drawFirstAccount() : usual_first_account};
	server = std::make_unique<GameServer>(server_setup);
	beforeLoginAtHome(prepareForLogin);
	setOwnServer(address == any_address ? "127.0.0.1" : address, port);
	if (over_network)
	{
		drawFirstGiftCodes(folder);
		dialWith({});
		dlog("the own server listens on port", port); // tools/check_start waits for this line
		last_look = std::chrono::steady_clock::now();
		every(look_period, looking, serveNetwork);
		return;
	}
	every(news_period, looking, tellAllNews);
	dialWith([](const std::string&, std::int64_t, WireEvents events)
		{ return std::make_unique<NearWire>(std::move(events)); });
}

bool canHostAt(const std::string& address)
{
	return ServerListener(address, 0).port() != 0;
}

// By the machine's own clock: game time stands still while the window is minimised, and friends' does not.
void serveNetwork()
{
	if (!listener)
		return;
	const auto now = std::chrono::steady_clock::now();
	const double seconds = std::chrono::duration<double>(now - std::exchange(last_look, now)).count();
	if ((since_news += seconds) >= news_period)
	{
		since_news = 0;
		server->passTime();
	}
	listener->poll(*server, seconds);
}

void closeOwnServer()
{
	looking.renew();
	beforeLoginAtHome({});
	dialWith({});
	server.reset();
	listener.reset();
	setOwnServer("", 0);
}

GameServer* ownServer()
{
	return server.get();
}

void settleWithOwnServer(const std::filesystem::path& folder)
{
	std::error_code failed;
	if (server && isAtHome())
		prepareForLogin();
	else if (!unclaimedRows().empty() && std::filesystem::exists(folder / database_name, failed))
	{
		GameServer at_rest({.database = folder / database_name, .secret_word = ""});
		claimOldRows(at_rest);
	}
}

void restartOwnServer(const std::function<void(const std::filesystem::path& file)>& meanwhile)
{
	cutConnections();
	server.reset();
	meanwhile(server_setup.database);
	server = std::make_unique<GameServer>(server_setup);
}

void loseOwnServersFile()
{
	restartOwnServer([](const std::filesystem::path& file) { std::filesystem::remove(file); });
}

void setNetworkConditions(const NetworkConditions& now)
{
	conditions = now;
	if (!conditions.reachable)
		cutConnections();
}

const NetworkConditions& networkConditions()
{
	return conditions;
}

void cutConnections()
{
	for (NearWire* wire : std::set(near_wires))
		wire->cut();
}
