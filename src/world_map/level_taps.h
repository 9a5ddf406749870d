// What a tap on the river means. A player who goes on tapping where "next level" or a skip was means the level that it
// leads to, whatever lies under the finger on the map.
#pragma once

void loadLevelTaps();

void nextLevelIsWanted(int level); // such a button was pressed, and leads to this level
bool isLevelMeant(int level);      // false while the player goes on tapping there, and means another one
