// What the game's makers learn from a level that went wrong: how much was still missing.
#pragma once

#include <string_view>

void reportFailure(std::string_view reason); // "fail" or "quit"
