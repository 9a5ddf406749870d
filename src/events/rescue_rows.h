// The seven rows of the rescue's list. A day shows its friend, its task and its reward; a missed one offers
// a second chance; of the days to come, only the next one tells its task, once today's is done.
#pragma once

#include "runtime/ui/popup.h"

#include <string>

void refreshRescueRows(const Popup& list, int current_day);

int dayOfRescueButton(const Node& button);     // from 1
std::string rescueFriend(int day, bool saved); // a frame of art
