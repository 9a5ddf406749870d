// The animals talk: a few lines at some levels, one a tap, in turns from the left and from the right. What
// they say stands in assets/texts/dialogues.json. Who plays a story: `playDialogue` in runtime/screens.h.
#pragma once

#include "runtime/screens/world_map.h"

void loadStories();
