// What other modules call of the lessons. `tutorial/` defines it.
#pragma once

#include "rules/levels/lessons.h"

#include <string>

bool beginFirstRun(); // a name, the story and the first level; false once that level is won
// The link has brought back a player whom this device had lost. If he has been on the river before, the
// question for a name and the story end. False when nothing was broken off.
bool breakOffFirstRun();
void ResetCGAnimation();  // the opening story goes back to its first scene
void ReviewCGAnimation(); // plays it again, and then opens the map

bool checkIsRookieStep(); // is a lesson's mask on the screen?

bool IsTimerRookieStages(int level); // will a lesson start this level's countdown?
void checkRookieStage2(int level);   // a level begins that may have lessons

// --- Currently unused: kept as part of the interface.
std::string GetNetTipWords(); // for whoever waits for the network
