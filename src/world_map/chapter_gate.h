// The water gates between the chapters of the river. A gate says how many stars it wants; a tap tries to open
// it, and when it opens the boat sails through.
#pragma once

#include "rules/levels/gates.h"

class Node;

void loadChapterGates();
void checkIsOpenGateWay(Node& page); // builds the gate below this page, when the player is near it

void tapGate();
GateAnswer unlockGate(GateKey key); // the one that the player stands before; plays its opening
