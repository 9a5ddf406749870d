// Nak, the young otter with the lotus hat, who watches the game. Each of his moods is a timeline.
#pragma once

constexpr int TypePlayerActionStandBy = 1;
constexpr int TypePlayerActionActive = 2; // dances for a won level, until the screen closes
constexpr int TypePlayerActionActive2 = 3;
constexpr int TypePlayerActionFail = 4;
constexpr int TypePlayerActionAfried = 5;
constexpr int TypePlayerActionMagic = 6;
constexpr int TypePlayerStartAction = 7; // comes up and waves
constexpr int TypePlayerStartWin = 8;    // comes up, lights the board's edge, and dances

void playPlayerActionType(int kind);
