// The login screen. Other modules reach it through runtime/screens/account.h.
#pragma once

class Node;

void loadLoginScreen(); // the module: its names, and nothing set up

// --- for the wait screen, which lies over it while the game signs in ---

// Login and wait screen are one picture to the player: whenever one of them takes the other's place, its boat,
// lantern and branch sway on from where they were.
void keepSwaying(Node& screen);
void lockLogin(); // no second press until the wait screen has come
