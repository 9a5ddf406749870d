// A web form with named texts and files ("multipart/form-data"):
// the format in which the game sends a problem report.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>

constexpr const char* UpLoadUrl = "/QOVA/upload/upload.php"; // on the game's own server
constexpr std::size_t longest_report = 1'000'000;            // bytes

struct WebForm
{
	std::map<std::string, std::string> texts = {};
	std::map<std::string, std::string> files = {}; // what is in them, by name

	bool operator==(const WebForm&) const = default;
};

// The boundary stands between the parts, and must stand in none of them.
std::string packForm(const WebForm& form, const std::string& boundary);
// None when it is no form.
std::optional<WebForm> readForm(std::string_view body, const std::string& boundary);

// What stands between two marks; nothing when one of them is missing.
std::string textBetween(std::string_view text, std::string_view before, std::string_view behind);
