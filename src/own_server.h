// Runs the built-in game server ("own server"). In a window it is reached over TCP: from this machine alone,
// unless it is given an address that others can reach. Tests and `playtest` reach it in memory: then messages
// take game time, and a test can cut and delay the link.
#pragma once

#include "server/game_server.h"

#include <filesystem>

constexpr std::int64_t usual_port = 21000;

void openOwnServer(
	const std::filesystem::path& folder, bool over_network, const std::string& address = "127.0.0.1");
void closeOwnServer();
GameServer* ownServer(); // none while it is closed

bool canHostAt(const std::string& address); // an IPv4 address of this machine, or 0.0.0.0 for all
void serveNetwork();                        // every frame calls this; call it also while no frames run

// Call once the device's database is open, and before any peer can connect: see hand_over.h. `folder` holds
// the built-in server's file, also in a run at another server.
void settleWithOwnServer(const std::filesystem::path& folder);

// For tests: the server stops, `meanwhile` does to its file what it likes, and the server starts again. The
// game runs on, and finds its link broken.
void restartOwnServer(const std::function<void(const std::filesystem::path& file)>& meanwhile);
void loseOwnServersFile();

// Simulated network conditions, for the in-memory link.
struct NetworkConditions
{
	bool reachable = true;
	double delay = 0;    // s, for each way
	double disorder = 0; // s, at most, that an answer takes longer than it has to
};
void setNetworkConditions(const NetworkConditions& conditions);
const NetworkConditions& networkConditions();
void cutConnections(); // all that are open now
