// Values as bytes and back: for small files, the database and the wire. What comes back from `autoUnpack` is
// exactly what `autoPack` was given, kinds and order included. Bytes from outside may be anything: what is
// no whole value, or is nested deeper than the game ever nests, reads as none.
#pragma once

#include "core/value.h"

#include <optional>
#include <string>
#include <string_view>

std::string autoPack(const Value& value); // no bytes when it is nested too deep
std::optional<Value> autoUnpack(std::string_view bytes);
