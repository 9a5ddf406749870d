// What a tap on the river means. A player who taps on where "next level" or a skip was means the level that this
// button leads to, whatever the map has brought under the finger.
//
// For example, level 39 was played once more, and "next level" leads to 40. In the usual window level 38 lies
// where the button was, and these taps don't open it. In a tall one 40 itself lies there, and they do.
#pragma once

void loadLevelTaps();

void nextLevelIsWanted(int level); // such a button was pressed, and leads to this level
bool isLevelMeant(int level);      // false while the player still taps there, and means another one
