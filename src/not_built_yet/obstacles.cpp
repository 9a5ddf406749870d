#include "board/obstacles/obstacles.h"

void InitFlipDoorState(pCombat&) {}

void openLockedDoor(pCombat&, const LayerPtr&) {}
