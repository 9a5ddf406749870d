// How a level ended: stars, score and rewards, or what was missing. From here the player goes on to the next
// level, back to the map, or tries again.
#pragma once

void loadResultScreen();     // the module: its buttons
void pveCheckView(bool won); // opens it
void closeResultScreen();    // it shrinks away below what opens in its place
bool isResultShown();
