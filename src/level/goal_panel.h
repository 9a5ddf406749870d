// What a level asks for, as the panel before it and the result of a lost attempt both show it.
#pragma once

#include <string_view>

struct MapRecord;
class Node;

// The level's own picture, on the panel's seal.
void showLevelIcon(const Node& panel, const MapRecord& level);

// On a panel that `setPVeInitViewInfo` has filled: a tick for each goal that the attempt has met, a cross and
// what is missing for the others.
void markMissedGoals(const Node& panel);

// Fitted into a square, whatever the picture's own size.
void showIcon(const Node& holder, std::string_view member, std::string_view frame, float square);
