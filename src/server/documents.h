// The server's HTTP documents, the same for every player: which version is the newest, and which events are
// on. They lie in assets/documents/; a file of the same name in the folder "documents" beside the server's
// database overrides one, without a restart.
#pragma once

#include "core/value.h"

#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>

constexpr std::int64_t open_services = 1;        // a bit for each
constexpr std::int64_t true_money_promotion = 0; // percent
constexpr std::size_t longest_question = 4096;

// Bytes that begin like this are an HTTP request for a document; the game's own messages never do.
constexpr std::string_view question_begins = "GET ";

// The complete HTTP response to a complete request.
std::string answerQuestion(std::string_view question, const std::filesystem::path& server_folder);

std::int64_t newestVersion(const std::filesystem::path& server_folder);
Value eventDocument(std::int64_t event, const std::filesystem::path& server_folder); // its dates and prizes
