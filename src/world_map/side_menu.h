// The buttons around the map, which lead to the game's other screens,
// and the panel that holds the rarer ones.
#pragma once

class Node;

void loadSideMenu();
void closeSideMenu();
