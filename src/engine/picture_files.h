// Pictures that are not our art: a friend's face that was fetched, a picture that is shared. They come from
// outside, so nothing about them is believed.
#pragma once

#include <filesystem>
#include <optional>
#include <string>

// The name under which this file's picture is a frame like any other, a point for each of its pixels. A file
// that was written anew gets a new name. None for what is no JPG or PNG, is damaged, or is absurdly large.
// In a window it is decoded beside the game, and shows nothing until then.
std::optional<std::string> frameFromFile(const std::filesystem::path& file);
