// The pause menu: go on, try again, leave, and the two sound switches.
#pragma once

void loadPauseMenu(); // the module: its buttons
void armPauseKey();   // the back key opens it
