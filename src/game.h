// The top of the program: puts the modules together and runs the game, in a window or without one.
#pragma once

#include "rules/define.h"

#include <filesystem>
#include <optional>
#include <string>

struct Screen;

struct GameSetup
{
	std::filesystem::path data; // where this installation keeps its files; empty: the default folder
	// Where the built-in server keeps its files; empty: the same folder.
	std::filesystem::path server_data = {};
	std::string server;              // HOST:PORT; empty: the built-in server
	std::string host = "127.0.0.1";  // the address on which the built-in server listens
	std::string word = {};           // the shared secret of all who play at one server; kept for later starts
	bool offline = false;            // no server at all
	bool near_server = false;        // the built-in server runs in game time, without sockets: for `playtest`
	bool debug = false;              // for developers
	int platform = PLATFORM_ANDROID; // as which phone the desktop presents itself
	std::optional<std::string> channel = {}; // the edition's channel; none: the one in assets/ext_id
};

void openGame(const GameSetup& setup);
void closeGame();   // saves first
void abandonGame(); // as in a crash: nothing more is written

// The phone's home key and back. Game time stands still in between.
void goToBackground();
void comeToForeground();
void pressBackKey();

// In the background, a notification that is due takes the window's title. A player who is looking needs none.
void showDueNotification();

// Plays until the player leaves, and saves. False when there is no display.
bool playInWindow(const GameSetup& setup, const std::optional<Screen>& size);
