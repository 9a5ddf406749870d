// What other rooms ask of the lessons. `tutorial/` defines it.
#pragma once

#include "rules/lessons.h"

void ReviewCGAnimation(); // plays the opening story again
bool checkIsRookieStep(); // is a lesson's mask on the screen?

bool IsTimerRookieStages(int level); // will a lesson start this level's countdown?
void checkRookieStage2(int level);   // a level begins that may have lessons
