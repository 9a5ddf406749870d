// What the map tells of the levels ahead: a cloud hangs over the next one with a storm, and a friend in a
// life ring waits at the next one of the rescue mission.
#pragma once

#include "engine/scene/node.h"

void getShowStormMapId(int first_level); // once a visit: finding it reads the levels
void showStormNode(Node& page);
void showMissionNode(Node& page);
