// When the server's data takes the place of the device's: at a login that asks for all of it, and in a reset,
// when the two histories can't be joined. Either may break off at any moment, so the player who was here is
// kept until the new one is whole. What that player did and the server cannot know goes out again afterwards.
#pragma once

#include "rules/packet.h"

#include <cstdint>

enum class ResetReason;

void forgetServerDataRequests(); // a new start of the game

// --- at a login ---
void requestPlayerData(bool need_full);
void playerDataHasCome();

// --- a reset ---
void wishForReset(ResetReason reason); // asked for over every link from now on, until one has ended
void askForWishedReset();              // when there is one, and this link has not asked yet
bool resetIsWished();                  // the queue sends nothing: its numbers mean something else over there
bool resetIsOpen();                    // between its start and its end: nothing is saved
void holdBackOperation(Value::List operation); // while it is open

// Every answer tells how many operations the server has taken. False when it is not this queue that it
// counts.
bool serverCountsAlong(std::int64_t count);
void showWhatHasCaughtUp(); // after each answer: the map is drawn anew when all that went out again is
							// through

bool serverDataIsAwaited();
void serverDataWillNotCome(); // the link has gone: the player who was here before plays on

// --- answers ---
void P_C_ResetPlayerDataResp(const Value& header, Packet& packet);
