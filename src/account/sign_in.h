// Which social network the player is signed in with, as the phone's side reports it.
#pragma once

bool checkloginInWithWeChat();
bool checkloginInWithFacebook();
void setlogoutWithWeChat();
void setlogoutWithFacebook();

void loadSignIn(); // the module: the entry points that the phone's side calls
