// What the map tells of the levels ahead: a cloud hangs over the next one with a storm, and a friend in a
// life ring calls from the next one that can still save him.
#pragma once

#include "engine/scene/node.h"

void getShowStormMapId(int first_level); // once a visit: finding it reads the levels
void showStormNode(Node& page);
void showMissionNode(Node& page);
