#include "runtime/screens/events.h"
#include "not_built_yet/closed_door.h"

void showNoPlaysLeft(int, Node&)
{
	notBuiltYet("showNoPlaysLeft");
}

void openEventsFromMap()
{
	notBuiltYet("openEventsFromMap");
}

void showSpringFestivalUI(Node*, bool)
{
	notBuiltYet("showSpringFestivalUI");
}

void showDrawGiftUI(Node*) {}
