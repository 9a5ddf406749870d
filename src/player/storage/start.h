// How the player's data comes up when the game starts, and how it is left.
#pragma once

// Opens the database, takes over files of older versions, and loads the device's guest data. The login, or
// `loadPresentPlayer` when there is none, goes on from here.
void InitLogicMode();

// The player's data is in place and the game begins, once in a run: a result that a crash left behind is
// booked, and a device with another id is reported.
void beginGame();

void closePlayerData(); // saves first; a process that is killed leaves what the last pass has written
void dropPlayerData();  // saves nothing, as when the process is killed
