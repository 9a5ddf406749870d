// The settings over the map: who the player is, the switches for music, sounds and the energy notice, and the
// ways to the dialogs for name, face, feedback and the official account.
#pragma once

#include <string>

void win25_init();

void loadSettingsPopup(); // the module: its names, and nothing open

// The feedback form has these too.
void flipMusicSwitch();
void flipEffectSwitch();
std::string installedVersionLine();
