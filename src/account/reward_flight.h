// Rewards fly from where they were won to the counters that they belong to.
// Nothing can be touched until then.
#pragma once

#include "engine/geometry.h"

#include <cstdint>
#include <functional>
#include <vector>

void ShowGetTip(Point start, std::int64_t coins = 0, std::int64_t gold = 0,
	const std::vector<std::int64_t>& items = {}, std::function<void()> done = {});
