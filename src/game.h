// The front door: puts the rooms together and lets the game run, in a window or without one.
#pragma once

#include "rules/define.h"

#include <filesystem>
#include <optional>
#include <string>

struct Screen;

struct GameSetup
{
	std::filesystem::path data; // where this installation keeps its files; empty: the user's own place
	std::filesystem::path server_data = {}; // where the brought server keeps its own; empty: the same place
	std::string server;                     // HOST:PORT; empty: the small one that the game brings along
	std::string host = "127.0.0.1";         // the address at which that one can be reached
	std::string word = {};                  // that all who meet at a server know; it is kept for later starts
	bool offline = false;                   // no server at all
	bool near_server = false;               // the brought server keeps pace with game time: for `playtest`
	bool debug = false;                     // for the game's makers
	int platform = PLATFORM_ANDROID;        // as which phone the desktop presents itself
	std::optional<std::string> channel = {}; // the edition's word; none: the one that comes with the app
};

void openGame(const GameSetup& setup);
void closeGame();   // properly: all that is worth keeping is kept
void abandonGame(); // as in a crash: nothing more is written

// The phone's home key and back. Game time stands still in between.
void goToBackground();
void comeToForeground();
void pressBackKey();

// In the background, a notification that is due takes the window's title. A player who is looking needs none.
void showDueNotification();

// Plays until the player leaves. False when there is no display.
bool playInWindow(const GameSetup& setup, const std::optional<Screen>& size);
