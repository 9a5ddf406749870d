// The dialogues on the map: a few lines at some levels, one a tap, in turns from the left and from the right.
// Their texts stand in assets/texts/dialogues.json. `playDialogue` (runtime/screens/world_map.h) plays one.
#pragma once

#include "runtime/screens/world_map.h"

void loadStories();
bool isStoryBeingTold();
