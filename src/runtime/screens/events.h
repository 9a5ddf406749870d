// What other rooms ask of the events. `events/` defines it.
#pragma once

#include <functional>

class Node;
class Popup;
class Value;

void gui31_init(Node* parent, bool from_hub = false); // the star battle
void gui32_init(Node* parent, bool from_hub = false); // the monster road
void introduceWeeklyEvents();                         // a tip for who has just reached one of them

void refreshLWAR(); // asks for last weekend's result, and shows it
void showLimitActivityReady(Node* parent = nullptr);
void showLimitActivityRank(const Value& ranking);

// The start of a run of the star battle or the monster road. The player is told what stands in the way; else
// `screen` makes way for the level once the server agrees.
void askForRun(int level, Popup& screen);
void showNoPlaysLeft(int level, Node& parent); // and offers two more

void gui20Init(std::function<void()> closed = {});   // the rescue screen
bool showRescueGuider(std::function<void()> closed); // explains it; false when there is nothing to explain

void checkMissionBtnIsShow(); // the map's rescue button, its countdown, and `missionTip`
void openRescueFromMap();

void openEventsFromMap();
void showSpringFestivalUI(Node* parent, bool from_map_button);
void showDrawGiftUI(Node* parent); // the lucky draw
