#include "runtime/screens/events.h"
#include "board/game.h"
#include "not_built_yet/closed_door.h"

bool canOfferAdsInGame()
{
	return false;
}

void showAdsShipInGame() {}

void removeAdsShip() {}

void gui20Init(std::function<void()> closed)
{
	closed();
}

bool showRescueGuider(std::function<void()>)
{
	return false;
}

void showStarRewardUI()
{
	notBuiltYet("showStarRewardUI");
}
