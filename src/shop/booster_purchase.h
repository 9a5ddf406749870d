// Sells a booster in the middle of a level: one piece, or a pack in which each costs less.
#pragma once

void loadBoosterPurchase();
void playDemoOfPurchase(); // once; then its button is back
