// Stars bring rewards, one rung after the other. The panel shows the next one, and the server hands it out.
#pragma once

#include "core/value.h"

void loadStarPanel();
void openStarRewards();                        // the panel; the ladder of stars once all rewards were claimed
void onStarsRewardClaimed(const Value& extra); // [rung], or nothing when the server has refused
