// The state of the buttons around the map: which of them show, and their counts and dots. Nothing is cached:
// each refresh reads the player's data anew.
#pragma once

void refreshMailBadge();
void refreshDiscountBadge();
void refreshNewTips();   // on entry: first purchase, lucky draw, festival, events, news
void keepBadgesFresh();  // for the rest of the visit they follow what happens
void refreshAllBadges(); // the data or the day has changed
void keepTipsUpToDate(); // as `refrshAllTips`, but a bubble that has been shown does not come again

bool hasTimedSales();
void removeFirstPurchaseFinger();
