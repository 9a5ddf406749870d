#include "runtime/screens/events.h"
#include "not_built_yet/closed_door.h"

void refreshLWAR() {}

void showLimitActivityReady(Node*) {}

void showLimitActivityRank(const Value&) {}

void showSpringFestivalUI(Node*, bool)
{
	notBuiltYet("showSpringFestivalUI");
}

void showDrawGiftUI(Node*) {}
