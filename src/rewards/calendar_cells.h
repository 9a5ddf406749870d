// The thirty cells of the sign-in calendar. Cell n is the n-th day that is signed, not a date.
#pragma once

#include "rules/events/sign_in.h"
#include "runtime/ui/popup.h"

Node& calendarCell(const Popup& calendar, int ordinal);
Point placeOfPrize(const Popup& calendar, int ordinal, const Node& space);

void fillCells(const Popup& calendar); // with what each brings
void markCells(const Popup& calendar, const SignInRound& round);
void fadeUnderStamp(const Popup& calendar, int ordinal);                  // what the falling stamp covers
void pulseNextMilestone(const Popup& calendar, const SignInRound& round); // once

// One cell at a time tells what it brings, and how far off it is.
void showCellTip(const Popup& calendar, int ordinal, const SignInRound& round);
void toggleCellTip(const Popup& calendar, int ordinal, const SignInRound& round);
void hideCellTip(const Popup& calendar);
