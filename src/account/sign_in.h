// Which social network the player is signed in with, as `phone/` reports it.
#pragma once

bool checkloginInWithWeChat();
bool checkloginInWithFacebook();
void setlogoutWithWeChat();
void setlogoutWithFacebook();

void loadSignIn(); // the module's load: declares the entry points
