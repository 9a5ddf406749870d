// The clock of a level: the countdown of a level against time, and the idle player's reminders. It also knows
// when the player may touch the board.
#pragma once

void PgameStart(); // the opening is over: play

// Stops the countdown for a pause. What is left is kept in whole seconds.
void stopCountdown();

// The buttons around the board, which rest until play starts.
void setLevelButtons(bool enabled);
