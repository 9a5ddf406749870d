// Which texts can be shown as a player's name.
#pragma once

#include <string_view>

// True when a text cannot be shown: its bytes are no UTF-8, or it holds control characters.
bool checkUtfBytes(std::string_view text);

// Without the spaces and other invisible characters at both ends; empty when there is nothing to see.
std::string_view withoutBlankEnds(std::string_view text);

// False for a text with quoting or markup characters, which no server takes.
bool safeCheck(std::string_view text);

constexpr std::size_t longest_name = 32; // of a player, in bytes
