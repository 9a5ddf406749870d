// What a step puts on the mask: Nak and his bubble, fingers, frames, tips. All of it goes with the step.
#pragma once

#include "engine/scene/node.h"
#include "tutorial/steps.h"

#include <string_view>

// Any layout, at a place on the mask; it plays this timeline. There must be a mask.
Node& showGuidePiece(std::string_view layout, Point at, std::string_view timeline = "");

void showGuideTip(const Bubble& bubble);
void showFinger(TaughtMove move);
void showClickFinger(Point at);         // its tip touches this point
void showClickFingerFromSide(Point at); // from the right: leaves the price below a booster in sight
void showCellFrame(Cell cell);
void showPicTip(int level, const char* next_step);
void showGoalPanel();            // the top bar; its pause button sleeps meanwhile
void showGoalTip(int words = 0); // the same, with a word on it; 0: the usual one
void showSkipButton(bool left);

// --- Currently unused: kept as part of the interface.

// A few words on a plate of their own.
void showFloatLabel(const std::string& words, Point at);
void hideFloatLabel();
