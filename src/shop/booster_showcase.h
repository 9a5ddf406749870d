// The list that explains boosters: each with its words, and a little board that shows what it does.
#pragma once

#include "runtime/ui/popup.h"

#include <cstdint>
#include <functional>

void loadBoosterShowcase();

// The layout that demonstrates an item: "Timeline1" rests, "Timeline2" shows it. None for some items.
const char* gui21_Data(std::int64_t item);

// For popups with one showcase. `layOutDemo` lays the item's demonstration there, at rest, or hides the
// showcase when there is none. `playDemo` plays it once.
NodePtr layOutDemo(Popup& popup, std::int64_t item);
void playDemo(Popup& popup, Node& demo, std::function<void()> then = {});
