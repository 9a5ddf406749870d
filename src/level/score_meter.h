// The score: a number that counts up, a meter that fills, a lotus that floats ahead of it, and three stars on
// the way.
#pragma once

void loadMeter(); // the module: the stars' buttons

void makeMeter(); // stays as long as the battle screen is shown
void resetMeter();
void removeMeter();

void makeStars(); // new for every attempt

int pointsReached(); // in this attempt; also after it was lost and its score counts for nothing
