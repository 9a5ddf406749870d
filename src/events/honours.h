// Where the winners are shown: last weekend's champion, and the best of a limited event.
#pragma once

void loadChampionScreen();
void loadLimitedEvent();
