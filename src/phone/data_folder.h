// The folder that holds all files of one installation, the player's keys included. Only one running game may
// use it.
#pragma once

#include <filesystem>

constexpr const char* UUID2FILE = "UUID2FILE"; // in "localdata/": the first device id that the game saw

// Creates the folder, accessible to its owner only. An existing folder that the player has
// named keeps its permissions.
void makeDataFolder(const std::filesystem::path& folder);

// Locks the folder until this process ends. False when another game holds the lock: the two would overwrite
// each other's saves.
bool claimDataFolder(const std::filesystem::path& folder);
