// "Leave the garden?": the back key's last offer, with a word on the energy that is left.
#pragma once

#include "runtime/ui/popup.h"

inline Popup CloseGameScene; // the open dialog

void CloseGameTip(); // opens it
void XCMenu25_01();  // leave
void XCMenu25_02();  // stay

void loadExitDialog();
