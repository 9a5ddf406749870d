// Picture files from outside the game: a friend's downloaded face, a shared picture. They are untrusted, and
// checked before they are decoded.
#pragma once

#include <filesystem>
#include <optional>
#include <string>

// Registers the file as a frame, one point for each pixel, and returns the frame's name. A rewritten file
// gets a new name. None for a file that is no JPG or PNG, is damaged, or is too large. In a window, a worker
// thread decodes it: the frame is blank until then, and stays so if the file proves to be damaged.
std::optional<std::string> frameFromFile(const std::filesystem::path& file);
