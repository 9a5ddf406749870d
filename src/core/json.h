// Reads and writes JSON as `Value`s, for small tables and records in files.
#pragma once

#include "core/value.h"

#include <optional>
#include <string>
#include <string_view>

std::optional<Value> parseJson(std::string_view text); // nothing when this is no JSON
std::string writeJson(const Value& value);             // a line for each entry; invalid UTF-8 is replaced
