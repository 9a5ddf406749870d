// What the phone's side reports of what happened outside the game.
#pragma once

void loadPhoneReports(); // the module: the entry points that the phone's side calls
