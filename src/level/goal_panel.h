#pragma once

class Node;

// On a panel that `setPVeInitViewInfo` has filled: a tick for each goal that the attempt has met, a cross and
// what is missing for the others.
void markMissedGoals(const Node& panel);
