// How many moves or seconds are left: figures that turn over on a plate, which grows urgent near the end.
#pragma once

void makeCounters();
void removeCounters(); // the top bar is kept from level to level, so they do not go with it
