// The login screen, and the wait screen that lies over it while a login runs. Other modules reach it
// through runtime/screens/account.h.
#pragma once

#include <string>

void loadLoginScreen(); // the module: its names, and nothing set up

// In place of the login's steps. A countdown takes the place of the percentage.
void showDownloadOnWaitScreen(int percent, const std::string& countdown);
