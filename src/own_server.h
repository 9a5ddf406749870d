// The small game server that the game brings along. In a window it is reached over the network: on this
// machine alone, unless it is given an address that others see. Tests and `playtest` reach it without: then
// what travels takes game time, and a test can cut and delay it.
#pragma once

#include "server/game_server.h"

#include <filesystem>

constexpr std::int64_t usual_port = 21000;

void openOwnServer(
	const std::filesystem::path& folder, bool over_network, const std::string& address = "127.0.0.1");
void closeOwnServer();
GameServer* ownServer(); // none while it is closed

bool canHostAt(const std::string& address); // an IPv4 address of this machine, or 0.0.0.0 for all
void serveNetwork();                        // each frame does it; to be called while there are none

// Once the device's database is open, and before anybody else can come: see hand_over.h. `folder` holds the
// own server's file, also in a run at another server.
void settleWithOwnServer(const std::filesystem::path& folder);

// For tests: the server stops, `meanwhile` does to its file what it likes, and the server starts again. The
// game runs on, and finds its link broken.
void restartOwnServer(const std::function<void(const std::filesystem::path& file)>& meanwhile);
void loseOwnServersFile();

// How the way to the server is, as long as it does not lead over the network.
struct NetworkWeather
{
	bool reachable = true;
	double delay = 0;    // s, for each way
	double disorder = 0; // s, at most, that an answer takes longer than it has to
};
void setNetworkWeather(const NetworkWeather& weather);
const NetworkWeather& networkWeather();
void cutConnections(); // those that stand now
