// The game server's listening socket and its connections, at one address of this machine. The server shares
// its thread with the host's window, so it gets a few milliseconds a frame: the connections take turns, one
// message each, and nothing more is read from a connection whose messages still wait.
#pragma once

#include "server/game_server.h"

#include <memory>

constexpr const char* any_address = "0.0.0.0"; // all addresses of this machine

class ServerListener
{
public:
	// Listens on this port, or on any free one when another game holds it.
	ServerListener(const std::string& address, std::int64_t wished_port);
	~ServerListener();
	ServerListener(const ServerListener&) = delete;
	ServerListener& operator=(const ServerListener&) = delete;

	std::int64_t port() const; // 0: listening has failed

	void poll(GameServer& server, double seconds_since_last_poll); // once a frame

private:
	struct Sockets;
	std::unique_ptr<Sockets> sockets_;
};
