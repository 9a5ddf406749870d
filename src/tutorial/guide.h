// The guide runs the steps of a lesson. One step is current; it runs when a tap, the end of a move or a call
// by name brings it (`Comes`). A step that runs removes what the last one showed, cancels the last one's
// delayed calls, and lays the mask.
#pragma once

#include "board/game.h"
#include "tutorial/steps.h"

#include <functional>
#include <string>
#include <string_view>

void loadGuide();
void linkSteps(); // when all steps are known

void SetRookieStep2(std::string_view step);
const std::string& currRookieStep();
int getGuideLevel(); // of the board in play; on the map, the chosen one

// Something that this run of a step does later, unless another step has run by then.
void laterInStep(double seconds, std::function<void()> deed);

void armMaskTap(); // from a second later, a tap on the mask goes on
void disarmMaskTap();
bool isMaskTapArmed();

void endScriptedBoard(); // new pieces come by chance again
void endGuide();         // no mask, no pieces, nothing waits; the current step stays

void markGuideFlag(const std::string& key); // this installation has seen that lesson
bool isFirstWeekend(); // no result of the weekend's level has been booked for this player

// --- Currently unused: kept as part of the interface.

// The level before the first of the lessons' levels that has no star (`getCurrStage2`), or that was finished
// without one (`getCurrBattleStage`); the first level when there is none.
int getCurrStage2();
int getCurrBattleStage();
