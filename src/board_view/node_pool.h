// Pieces, petals and points come and go by the hundred. Their nodes are kept and used again, so that no
// layout is read while somebody plays. A node goes back by being removed from its parent; whoever takes one
// gets it as if it were new: nothing that its last use began goes on, and old handles to it read none.
#pragma once

#include "engine/node.h"

#include <string_view>

// Makes the nodes that every level needs, before the first one is played.
void PVEGameLogicUIOninition();

// Lets go of what a level has used beyond that. Nodes on the screen stay until they are removed.
void releaseLevelNodes();

// How long a timeline of this layout plays: rules wait for it whether or not there is a screen.
float layoutSeconds(std::string_view layout, std::string_view timeline);
