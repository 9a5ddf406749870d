// Energy, coins, gold and stars over the map. What has changed since the player last looked counts up or down
// before his eyes.
#pragma once

#include "engine/geometry.h"

class Node;

void startTopBar(); // for this visit; energy comes back while the map is open
void showPVEBasicInfor();
void forgetTopBar(); // another player

Point counterIn(const Node& space, const char* counter); // the middle of its icon: what was won flies there
