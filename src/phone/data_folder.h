// The folder that holds all files of one installation. It has the player's keys in it, and room for one game.
#pragma once

#include <filesystem>

constexpr const char* UUID2FILE = "UUID2FILE"; // in "localdata/": the first device id that the game saw

// For its owner alone. A folder that the player has named, and that is there already, stays as it is.
void makeDataFolder(const std::filesystem::path& folder);

// Until this process ends. False when another game has claimed it: each would undo what the other saves.
bool claimDataFolder(const std::filesystem::path& folder);
