// For code that has to know what the player has before him: it is told of every frame that was played (in
// those that are skipped nothing moves), and of every new touch, before anybody is asked about it.
#pragma once

#include "engine/geometry.h"

#include <functional>

struct ScreenWatcher
{
	std::function<void()> after_frame = [] {};
	std::function<void(Point at)> before_touch = [](Point) {};
};

ScreenWatcher& screenWatcher(); // there is one
