// What the data units call in the code above them: in the link to the servers, and in the screens.
#pragma once

#include "core/value.h"

#include <cstdint>

struct BasicRecord;

// --- the link ---

// Whether a message to the world server would arrive now. With `show_tip` a player who waits for the answer
// also sees that the game reconnects.
bool CheckNetConnected(bool show_tip = false);

void connectToGate(); // the gate of the last login, and logs in there
void sendMessage(int service, std::int64_t account_id, const Value::List& message); // lost without a link
void expectAnswer();   // restarts the timeout for the server's answer
void awaitBytes();     // a request has gone out: a link that stays silent now is broken
void checkLoginTime(); // in each pass of the data loop: has a login taken too long?

// --- the screen ---

bool isInBackground();  // the app is minimised
bool isLevelUnderWay(); // from the moment in which it is paid for until its result is over

void showRequestOverlay(bool can_be_closed); // for link/requests.h alone, which also ends it
void closeRequestOverlay();
void waitForAnswer();                            // of a payment or a sign-in that waits for the link
void answerHasCome();                            // ends that wait, never a request's
void showDataWasReplaced(std::int64_t level);    // by the server's, which is at this level
void showReplacedData();                         // all of it is there now
void compareClocks(std::int64_t server_time);    // a device whose clock is wrong cannot play on
void clocksAreUncompared();                      // the link has gone, and the notice of a wrong clock with it
void continueTutorial(std::int64_t rookie_step); // the player who was just loaded is at this step
void showGain(const BasicRecord& before, const BasicRecord& now); // coins or gold that came in
