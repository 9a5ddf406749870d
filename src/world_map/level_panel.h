// The panel before a level: what is to be done there, the stars won so far, and three boosters to take along.
// It stands over the map, or over the battle screen for another try.
#pragma once

void loadLevelPanel();
void leaveLevelPanel();     // it shrinks away below what opens in its place
void closeFailureHint();    // gives the lifted booster back to the panel
int levelOnPanel();         // 0 while it is closed
bool isLevelPanelCovered(); // another popup lies over it
bool hasBoostersToPayFor();
bool isLevelStarting(); // paid for: nothing may take its boosters or its place any more
