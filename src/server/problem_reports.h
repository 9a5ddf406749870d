// What players write to the makers of the game. Each report becomes a numbered folder in "reports/" beside
// the server's database: its words, and the player's data when it came with them.
#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

// Bytes that begin like this are a report; the game's own messages never do.
constexpr std::string_view report_begins = "POST ";

// The whole answer, head included, to what has come of a report. None while more is to come.
std::optional<std::string> answerReport(std::string_view request, const std::filesystem::path& server_folder);
