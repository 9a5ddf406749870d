#include "runtime/screens/events.h"
#include "not_built_yet/closed_door.h"

void refreshLWAR() {}

void showLimitActivityReady(Node*) {}

void showLimitActivityRank(const Value&) {}
