// The two small dialogs in which players choose how friends see them: by which name, and with which face. On
// the first run the game draws both at once, so whoever just closes the dialog has them too.
#pragma once

#include "runtime/screens/account.h" // opens the first

void Login12_init(); // the face

// Draws a name and a face for a new player who has none. Once: whoever comes back keeps them.
void nameNewPlayer();

void loadNameDialogs(); // the module: its names, and nothing open
