// Players' problem reports. Each report becomes a numbered folder in "reports/" beside the server's database:
// its text, and the player's data when that came with it.
#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

// Bytes that begin like this are a report; the game's own messages never do.
constexpr std::string_view report_begins = "POST ";

// The complete HTTP response to a report. None while the request is incomplete.
std::optional<std::string> answerReport(std::string_view request, const std::filesystem::path& server_folder);
