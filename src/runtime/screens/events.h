// What other rooms ask of the events. `events/` defines it.
#pragma once

#include <functional>

class Node;

void gui20Init(std::function<void()> closed = {});   // the rescue screen
bool showRescueGuider(std::function<void()> closed); // explains it; false when there is nothing to explain
void removeAdsShip();                                // from the board, if it is still there

void checkMissionBtnIsShow(); // the map's rescue button, its countdown, and `missionTip`
void openRescueFromMap();

void openEventsFromMap();
void showSpringFestivalUI(Node* parent, bool from_map_button);
void showDrawGiftUI(Node* parent); // the lucky draw
