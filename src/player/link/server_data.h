// Replaces the device's data by the server's: at a login that asks for all of it, and in a reset, when the
// two histories can't be joined. Either may break off at any moment, so the old player is kept until the new
// one is complete. The old player's operations that the server has not seen are sent again afterwards.
//
// A login calls these in order: `requestPlayerData`, `hearWhatCameFromHere`, `wholeListHasCome` (once a unit),
// `playerDataHasCome`. A reset: `wishForReset`, `askForWishedReset` (when there is a link), and
// `P_C_ResetPlayerDataResp` twice: before the data and after it.
#pragma once

#include "rules/protocol/packet.h"

#include <cstddef>
#include <cstdint>

enum class ResetReason;

void forgetServerDataRequests(); // a new start of the game

// --- at a login ---
void requestPlayerData(bool need_full);
void playerDataHasCome();
// Before all its data, the server tells how many operations it has taken from this device. Its count for the whole
// account can be higher: the player may have played on another device since.
void hearWhatCameFromHere(std::int64_t last_number);
void wholeListHasCome(std::int64_t records_told, std::size_t records_here); // of one unit

// --- a reset ---
void wishForReset(ResetReason reason); // requested over every link from now on, until a reset has ended
void askForWishedReset();              // sends the request, if one is pending and was not sent over this link
bool resetIsWished(); // the queue then sends nothing: the server numbers operations differently
bool resetIsOpen();   // between its start and its end: nothing is saved
void holdBackOperation(Value::List operation); // while a reset is open

// Every answer says how many operations the server has taken.
// False when that count does not belong to this queue.
bool serverCountsAlong(std::int64_t count);
// After each answer: redraws the map once the server has taken all that was sent again.
void showWhatHasCaughtUp();

bool serverDataIsAwaited();
void serverDataWillNotCome(); // the link has gone: the player who was here before plays on

// --- answers ---
void P_C_ResetPlayerDataResp(const Value& header, Packet& packet);
