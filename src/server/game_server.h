// A small game server: account service, gate and world in one. It is a real peer: it authenticates, takes
// each numbered operation exactly once, refuses what a player cannot pay and stores the players. It has no
// sockets of its own and never blocks: the caller hands in bytes and passes on what the server sends.
#pragma once

#include "rules/protocol/identity.h"
#include "rules/protocol/wire.h"
#include "server/operations/operations.h"
#include "server/world.h"

#include <chrono>
#include <functional>
#include <map>
#include <set>
#include <string>

struct ServerSetup
{
	std::filesystem::path database;
	std::string secret_word; // shared with the game: see rules/protocol/login_check.h
	std::string gate_host = "127.0.0.1";
	std::int64_t gate_port = 21000;
	std::int64_t first_account = usual_first_account; // see rules/protocol/identity.h
};

// What the server can do with a connection.
struct ServerEnd
{
	std::function<void(const std::string& bytes)> send;
	std::function<void()> close;
	std::string own_address = {}; // at which the peer has reached the server; none: the gate's usual one
	bool is_local = true;         // the peer is on this machine
};

class GameServer
{
public:
	explicit GameServer(ServerSetup setup);

	int connected(ServerEnd end); // returns the connection's id
	void take(int connection, std::string_view bytes);
	bool serveNext(int connection); // handles one buffered message; false when none is complete
	// From then on a message's further operations wait for the next call of `serveNext`.
	void endWorkAt(std::chrono::steady_clock::time_point until) { works_until_ = until; }
	void received(int connection, std::string_view bytes); // buffers them, and handles all complete messages
	void disconnected(int connection);

	enum class Standing
	{
		stranger,
		asking, // an HTTP request (a document, a report) has begun
		logged_in
	};
	Standing standingOf(int connection) const;
	// Has all players read by a thread of its own, which the first call starts; false when all are here.
	bool readAhead() { return world_.readAhead(); }
	bool waitsForDisk() { return world_.store().waitsForDisk(); } // serving now would block on the disk

	// Every few seconds the first function marks all connected players as due for news. Each call of the
	// second serves one of them, and returns false when none is left.
	void passTime();
	bool tellNextNews();

	// --- for the game that hosts this server: see hand_over.h ---
	void reopenStore() { world_.reopenStore(); } // its file may have been locked, or the disk full
	std::int64_t accountOf(const Identity& identity, const std::string& device); // 0: none, -1: cannot tell
	PlayerData* player(std::int64_t account);
	// Keeps this player for the identity, under the wished number if that is free. The account; 0 on failure.
	std::int64_t adopt(
		const Identity& identity, const std::string& device, std::int64_t wished_account, PlayerData data);

	// --- for tests ---
	// The next message or operation of this name is answered with this code.
	void refuseNext(const std::string& name, int code);
	// What is kept about the player who logged in last.
	std::optional<PlayerData> lastPlayer();
	// Changes that player on the server, and tells the game.
	void changeLastPlayer(const std::function<void(PlayerData&)>& change);
	void forgetSessions(); // as after a restart

private:
	struct Connection
	{
		ServerEnd end;
		FrameReader reader = {};
		std::optional<Frame> unfinished = {}; // the rest of a message
		std::string web_request = {};         // as much of an HTTP request as has come
		bool speaks_web = false;
		bool has_spoken = false;
		bool has_logged_in = false; // with the right word, or a token
		int login_steps = 0;
		std::int64_t account = 0; // that the gate has admitted
	};
	// A login, from the account service's answer until the next login of the same account.
	struct Session
	{
		std::int64_t uid = 0; // the session token: required to use this account
		bool in_world = false;
		bool has_data = false; // and hears of what changes
		int connection = 0;
	};
	struct Request // one message and where it came from
	{
		Connection& connection;
		int number;
		std::int64_t account;
		Packet packet;
	};

	using Handler = void (GameServer::*)(Request&);
	struct Message
	{
		std::string_view name;
		Handler handler;
		bool in_world; // only for players who are logged in
	};
	static const Message messages[];

	void handle(int number, Frame frame);
	bool isInWorld(const Request& request) const;
	bool serveWebRequest(int number);
	void refuseConnection(int number, std::string_view why);
	void complain(const std::string& line);
	void admit(Request& request, Session& session);

	void accountLogin(Request& request);
	void gateLogin(Request& request);
	void gateReconnect(Request& request);
	void worldLogin(Request& request);
	void playerData(Request& request);
	void operations(Request& request);
	void directOperation(Request& request, const std::optional<Operation>& operation);
	void queuedOperations(Request& request);
	static Frame restOf(Request& request);
	bool hasTime() const { return std::chrono::steady_clock::now() < works_until_; }
	Value::List takeNumbered(PlayerData& data, std::int64_t number, const Operation& operation);
	OperationResult decide(const Operation& operation, PlayerData& data);
	void resetData(Request& request);
	void mergeLevels(Request& request);
	void serverTime(Request& request);
	void tellOwnProfile(Request& request);
	void tellWholeProfiles(Request& request);
	void tellSimpleProfiles(Request& request);
	void noteOnly(Request& request);
	void heroRequest(Request& request);

	std::int64_t openAccount(const Identity& identity, const std::string& device, std::int64_t version);
	bool makeRoom(); // on a full server, for a newcomer
	std::int64_t openSession(std::int64_t account);
	Session* admitted(const Request& request); // by the token in its first value
	bool keep(std::int64_t account); // stores this player and all others who were changed, and tells those
	void bringUpToDate(std::int64_t account);
	bool hasChanged(const PlayerData& before, const PlayerData& now) const; // or anything in the world
	static void noteLosses(const PlayerData& before, PlayerData& now);
	void tell(std::int64_t account, Value::List parts);     // a push, without a request
	const Connection* listener(std::int64_t account) const; // none while that player's game is away
	void send(const Connection& connection, std::string_view name, Value::List values, Value header = 0);
	void sendParts(const Request& request, int error, Value::List parts);
	void sendAllData(const Request& request);
	void tellOnceMore(const Request& request);
	int refusal(std::int64_t code); // a test's wish for the message or operation with this code; else 0

	ServerSetup setup_;
	World world_;
	std::map<int, Connection> connections_;
	std::map<std::int64_t, Session> sessions_; // by account
	std::map<std::int64_t, int> refusals_;
	std::set<std::int64_t> news_is_due_; // accounts
	std::set<std::string> complaints_;   // each is logged once
	std::chrono::steady_clock::time_point works_until_ = std::chrono::steady_clock::time_point::max();
	std::int64_t last_account_ = 0;
	int last_connection_ = 0;
};
