// The small game server that the game brings along. In a window it is reached over the network: on this
// machine alone, unless it is given an address that others see. Tests and `playtest` reach it without: then
// what travels takes game time, and a test can cut and delay it.
#pragma once

#include "server/game_server.h"

#include <filesystem>

void openOwnServer(
	const std::filesystem::path& folder, bool over_network, const std::string& address = "127.0.0.1");
void closeOwnServer();
GameServer* ownServer(); // none while it is closed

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
