// See network_overlays.cpp; other screens ask by way of runtime/screens.h and player/link.h.
#pragma once

#include "runtime/screens/account.h"

void loadNetworkOverlays(); // the module: its names, and nothing shown
