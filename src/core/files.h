// Small files that must survive a crash. A file is replaced whole: whoever reads it finds the old text or the
// new one, never a part.
#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

std::optional<std::string> readFile(const std::filesystem::path& file); // nothing when it cannot be read

// Written beside and renamed; missing folders are made. False, and a line in the log, when it failed: the old
// file is still there then.
bool replaceFile(const std::filesystem::path& file, std::string_view text);
