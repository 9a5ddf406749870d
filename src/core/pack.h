// Serialises values (MessagePack) for small files, the database and the network. `autoUnpack` returns exactly
// what `autoPack` was given, types and order included. Input is untrusted: bytes that are no complete value,
// or are nested deeper than the game ever nests, unpack to none.
#pragma once

#include "core/value.h"

#include <optional>
#include <string>
#include <string_view>

std::string autoPack(const Value& value); // no bytes when it is nested too deep
std::optional<Value> autoUnpack(std::string_view bytes);
