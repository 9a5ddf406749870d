// The JSON files that the game reads and writes, as values. Whoever needs a small table or a record from a
// file takes it from here.
#pragma once

#include "core/value.h"

#include <optional>
#include <string>
#include <string_view>

std::optional<Value> parseJson(std::string_view text); // nothing when this is no JSON
std::string writeJson(const Value& value);             // a line for each entry; broken letters are replaced
