// The result of an event's level. Its stars pay nothing: where their rewards would stand, the panel tells
// what the run has brought for the week, or how far the festival has come.
#pragma once

class Node;

void showEventResult(Node& panel);
bool canBePlayedAgain(int level); // from its result: only the star battle, and not on Monday
