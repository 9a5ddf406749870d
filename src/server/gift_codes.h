// Gift codes stand in "gift_codes.json" beside the server's database, which is read anew for every code that
// is tried. Each player may use a code once; one that names a `player` is for that id alone:
//
//   {"LOTUS...": {"gold": 20, "coins": 5000, "items": [[110000003, 1]], "context": "...", "player": 107512}}
#pragma once

#include "rules/shop/rewards.h"

#include <filesystem>
#include <optional>
#include <string>

struct GiftCode
{
	Reward reward;
	std::string context;     // what the player is told; may be empty
	std::int64_t player = 0; // 0: anybody
};
std::optional<GiftCode> findGiftCode(const std::filesystem::path& folder, const std::string& code);

// A server without that file creates it, with a few random codes.
void drawFirstGiftCodes(const std::filesystem::path& folder);
