// What follows the stars of a won level: a medal for each deed of the attempt, whose gold is claimed by
// sharing it, or the booster that this level has given.
#pragma once

class Node;

void loadAchievements(); // the module: its buttons
void followWinView();    // in a few seconds
void removeAchievementPopups();

void showMedal(const Node& holder, int achievement); // on its popup or its card, with name and deed
void claimShared(int achievement);                   // its popup goes, if it still stands
