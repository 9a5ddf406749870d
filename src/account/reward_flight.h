// Rewards fly from where they were won to the counters that they belong to.
// Nothing can be touched until then. Only an update's gift comes this way; most other rewards fly by
// `jumpanimation` (runtime/screens/world_map.h).
#pragma once

#include "engine/geometry.h"

#include <cstdint>
#include <functional>
#include <vector>

void ShowGetTip(Point start, std::int64_t coins = 0, std::int64_t gold = 0,
	const std::vector<std::int64_t>& items = {}, std::function<void()> done = {});
