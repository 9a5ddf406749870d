// Lets the game server be reached over the network, at one address of this machine.
#pragma once

#include "server/game_server.h"

#include <memory>

class ServerDoors
{
public:
	// On this port, or on any free one when another game holds it.
	ServerDoors(const std::string& address, std::int64_t wished_port);
	~ServerDoors();
	ServerDoors(const ServerDoors&) = delete;
	ServerDoors& operator=(const ServerDoors&) = delete;

	std::int64_t port() const; // 0: nobody can be let in
	void open(GameServer& server);
	void look(); // once a frame

private:
	struct Hall;
	std::unique_ptr<Hall> hall_;
};
