// How a level opens: counters and goals come in, the pieces drop, a panel says what to collect and sends each
// goal to its place in the top bar, boosters that were chosen before land on the board, and play starts.
#pragma once

void boardEnters(); // the new board is on the screen

// The first touch ends the reading time of the goal panel.
void cutOpeningShort();
