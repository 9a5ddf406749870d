// For code that has to know what the player sees. It is called after every frame that was played (a skipped
// one brings no event), and at every new touch, before any node is asked about it.
#pragma once

#include "engine/geometry.h"

#include <functional>

struct ScreenWatcher
{
	std::function<void()> after_frame = [] {};
	std::function<void(Point at)> before_touch = [](Point) {};
};

ScreenWatcher& screenWatcher(); // there is one
