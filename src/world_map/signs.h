// The signs on the bank, which tell of an earlier level and start it.
#pragma once

class Node;

void loadSigns();
void addSigns(Node& page);
