// What the server is told of a level's end, on the map and in an event alike.
#pragma once

#include "core/value.h"
#include "player/progress/level_records.h"

Value::Record itemsUsed(const LevelResult& result); // item -> how many

Value::List uploadArguments(const LevelResult& result, std::int64_t stars);
