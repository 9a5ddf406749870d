// Small motions that several creatures share.
#pragma once

#include "board/layers.h"
#include "engine/scene/node.h"

#include <string>

void springUp(Node& node, float delay = 0); // out of nothing, a little too far, and back

void tremble(Node& node, float seconds); // more and more, before it breaks

// The layer plays this timeline, and then the one of its present state.
void playThenRest(const LayerPtr& layer, const std::string& timeline);
