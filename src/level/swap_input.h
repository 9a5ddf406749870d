// The finger on the board: a tap chooses a piece, a second tap on its neighbour or a drag towards it changes
// their places.
#pragma once

class Node;

void listenToFinger(Node& board);
