// What other modules call of the events. `events/` defines it.
#pragma once

#include <functional>

class Node;
class Popup;
class Value;

void gui31_init(Node* parent, bool from_hub = false); // opens the star battle
void gui32_init(Node* parent, bool from_hub = false); // opens the monster road
void introduceWeeklyEvents(); // a tip for a player who has just reached one of the two

void refreshLWAR(); // asks for last weekend's result, and shows it
void showLimitActivityReady(Node* parent = nullptr);
void showLimitActivityRank(const Value& ranking);

// Asks the server to start a run of the star battle or the monster road. The player is told if something
// prevents it; else `screen` makes way for the level once the server agrees.
void askForRun(int level, Popup& screen);
void showNoPlaysLeft(int level, Node& parent); // and offers two more

void gui20Init(std::function<void()> closed = {});   // opens the rescue screen
bool showRescueGuider(std::function<void()> closed); // explains it; false when there is nothing to explain

void checkMissionBtnIsShow(); // the map's rescue button, its countdown, and `missionTip`
void openRescueFromMap();

void openEventsFromMap();
void showSpringFestivalUI(Node* parent, bool from_map_button);
void showDrawGiftUI(Node* parent); // opens the lucky draw
