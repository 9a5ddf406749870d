// Small popups that several screens share: what was gained, the social account's prompt, notices that are
// armed in one place and shown on the map, and the bubble that hangs beside the map's buttons.
#pragma once

#include "engine/node.h"

#include <string>

// Points the other way unless it keeps its direction. Whoever asks for it adds it where it belongs.
NodePtr CreateClickTip(bool keep_orientation, const std::string& words, Point position);

void loadHints(); // the module: its names, and nothing armed
