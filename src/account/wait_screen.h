// The wait screen. It lies over the login screen while the game signs in, and while an update comes that can't
// wait. Other modules reach it through runtime/screens/account.h.
#pragma once

#include <string>

void openWaitScreen(const std::string& detail);
void makeRoomForNaming(); // words and logo would look out around the dialog that asks newcomers for their name

// In place of the login's steps. A countdown takes the place of the percentage.
void showDownloadOnWaitScreen(int percent, const std::string& countdown);
