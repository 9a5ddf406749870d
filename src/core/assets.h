// The paths of the game's assets: pictures, sounds, layouts, levels, texts.
#pragma once

#include <filesystem>
#include <string_view>

std::filesystem::path assetFile(std::string_view name); // "texts/th.json"
