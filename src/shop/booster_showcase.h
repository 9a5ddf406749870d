// The list that explains boosters: each with its words, and a little board that shows what it does.
#pragma once

#include <cstdint>

void loadBoosterShowcase();

// The layout that demonstrates an item: "Timeline1" rests, "Timeline2" shows it. None for some items.
const char* gui21_Data(std::int64_t item);
