// A pool of nodes. Pieces, petals and points come and go by the hundred, so their nodes are reused, and
// hardly any layout is built during play. A node returns to the pool by being removed from its parent. A
// reused node is like a new one: its old actions and steps are gone, and old handles to it are null.
#pragma once

#include "engine/scene/node.h"

#include <string_view>

// Makes the nodes that every level needs, before the first one is played.
void PVEGameLogicUIOninition();

// Frees the nodes that a level has added to the pool beyond those.
// Nodes on the screen stay until they are removed.
void releaseLevelNodes();

// How long a timeline of this layout plays: rules wait for it whether or not there is a screen.
float layoutSeconds(std::string_view layout, std::string_view timeline);
