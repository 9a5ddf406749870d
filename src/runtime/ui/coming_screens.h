// What the player will see next has its pictures made while something else is on the screen, so that no screen
// opens with a hitch. Without worker threads, as in tests, nothing is made ahead.
#pragma once

#include "engine/scene/node.h"

#include <functional>
#include <string_view>

void keepReady(const Lifetime& until, std::function<void()> prepare); // calls it again and again
void keepSceneReady(const Lifetime& until, NodePtr scene);
void keepLayoutReady(const Lifetime& until, std::string_view layout);
