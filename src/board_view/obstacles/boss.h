// What the clouds share with the picture of their boss.
#pragma once

#include "engine/geometry.h"

Point getRightSWMonsterPos(); // where bosses appear, on the effect layers

// A shot of this layout flies nose first over the upper effects, as long as its timeline plays.
void showFlight(const char* layout, Point from, Point to);
double flightSeconds(const char* layout);

bool isMoonFestival(); // of 2015, when other things hide in the clouds. `player/` knows the date
