// Lets the game server be reached over the network, at one address of this machine. The server shares its
// thread with the host's window, so it gets a few milliseconds a frame: the connections take turns, one
// message each, and nothing more is read from one whose messages still wait.
#pragma once

#include "server/game_server.h"

#include <memory>

constexpr const char* any_address = "0.0.0.0"; // all that this machine has

class ServerDoors
{
public:
	// On this port, or on any free one when another game holds it.
	ServerDoors(const std::string& address, std::int64_t wished_port);
	~ServerDoors();
	ServerDoors(const ServerDoors&) = delete;
	ServerDoors& operator=(const ServerDoors&) = delete;

	std::int64_t port() const; // 0: nobody can be let in

	void look(GameServer& server, double seconds_since_last_look); // once a frame

private:
	struct Hall;
	std::unique_ptr<Hall> hall_;
};
