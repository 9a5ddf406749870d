// The state of the buttons around the map: which of them show, and their counts and dots. Nothing is cached:
// each refresh reads the player's data anew.
#pragma once

void refreshNewTips();   // on entry, for the whole visit: the events' button, news, the first gift's finger
void refreshAllBadges(); // on entry, and whenever the data or the day has changed
void keepBadgesFresh();  // until the map is left they also follow what other screens tell
void keepTipsUpToDate(); // as `refrshAllTips`, but a bubble that has been shown does not come again
void offerLuckyDraw();   // when it is open and today's prize not taken

bool hasTimedSales();
void removeFirstPurchaseFinger();
