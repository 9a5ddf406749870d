#include "runtime/screens/events.h"
#include "board/game.h"
#include "not_built_yet/closed_door.h"

void showNoPlaysLeft(int, Node&)
{
	notBuiltYet("showNoPlaysLeft");
}

bool canOfferAdsInGame()
{
	return false;
}

void showAdsShipInGame() {}

void removeAdsShip() {}

void openEventsFromMap()
{
	notBuiltYet("openEventsFromMap");
}

void showSpringFestivalUI(Node*, bool)
{
	notBuiltYet("showSpringFestivalUI");
}

void showDrawGiftUI(Node*) {}
