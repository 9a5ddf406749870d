// The player's boat on the river. It lies at one level and is put on that level's page whenever the page is
// built; after a new level was reached it sails on, and the map tells what happens there.
#pragma once

#include <functional>

class Node;

void turnBoatBack();               // when the level that the map shows was taken back: a refused skip or win
void showReachedLevels();          // as the player's data has them now; a closed level's panel goes
void refreshBoat();                // face and badge
void openShipAnimation(int level); // the boat lies there, and the map shows it
void putBoatOnPage(Node& page);    // if it lies at one of its levels

// At level 9 friends ask for help, and a guide leads to their rescue. False when there is nothing to explain, or when
// the first of them can be saved no more.
bool explainRescue();
// A player who closed the game before the boat had set off from level 8 has not met them yet.
bool isRescueUnknown();

// The way to a level that was just reached: boat, story, entry panel.
// After a gate the map is covered already.
void pushNewGateWayPoint(bool from_gate = false);
void removeCoverOfVoyage(); // it lies over the map while a gate opens or the boat sails

// From the level before: a splash wakes the new level, then the boat goes there.
void bombAndMoveShipAction(int level, std::function<void()> done = {});
