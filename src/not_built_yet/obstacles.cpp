#include "board/obstacles/obstacles.h"
#include "board/attempt.h"
#include "board/game.h"
#include "core/steps.h"

void initRoadMonster(pCombat&, const MapRecord&) {}

void InitFlipDoorState(pCombat&) {}

bool hitRoadMonster(pCombat&, const subSet&, CellEntry&)
{
	return true;
}

void openLockedDoor(pCombat&, const LayerPtr&) {}

void showReliveTip(std::function<void()> revived)
{
	after(0, attemptLifetime(), std::move(revived));
}
