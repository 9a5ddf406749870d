// The overlays for waiting and reconnecting. Other screens call them through runtime/screens/account.h
// and player/link/link.h.
#pragma once

#include "runtime/screens/account.h"

void loadNetworkOverlays(); // the module: its names, and nothing shown
