// What the buttons around the map have to say: which of them show, and their counts and dots. None keeps a
// state of its own: each refresh looks at the player anew.
#pragma once

void refreshMailBadge();
void refreshDiscountBadge();
void refreshNewTips();  // on entry: first purchase, lucky draw, festival, events, news
void keepBadgesFresh(); // for the rest of the visit they follow what happens

bool hasTimedSales();
void removeFirstPurchaseFinger();
