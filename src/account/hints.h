// Small popups that several screens share: what was gained, the social account's prompt, notices that are
// armed in one place and shown on the map, and the bubble that hangs beside the map's buttons.
#pragma once

#include "engine/node.h"

#include <functional>
#include <string>
#include <vector>

// Icons fly from `start` to their counters, one after the other; nothing can be touched until then.
void ShowGetTip(Point start, std::int64_t coins, std::int64_t gold, const std::vector<std::int64_t>& items,
				std::function<void()> done = {});

bool showDataConflict(); // the notices, when they are armed
bool showOffline();

// Points the other way unless it keeps its direction. Whoever asks for it adds it where it belongs.
NodePtr CreateClickTip(bool keep_orientation, const std::string& words, Point position);

void loadHints(); // the module: its names, and nothing armed
