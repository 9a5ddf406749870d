// The first screen with buttons: the ways into the game, and the wait screen that lies over it while a login
// runs. Others reach it through runtime/screens.h.
#pragma once

void loadLoginScreen(); // the module: its names, and nothing set up
