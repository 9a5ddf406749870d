// The two small dialogs in which players choose their name and their face. On the first run the game picks
// both at random, so a player who just closes the dialog has them too.
#pragma once

#include "runtime/screens/account.h" // opens the first

void Login12_init(); // the face

// Picks a random name and face for a new player who has none. Only once: they stay on later starts.
void nameNewPlayer();

void loadNameDialogs(); // the module: its names, and nothing open
