// Asks the server for its time, so that a player whose device has a wrong clock is told. If the device has
// slept or its clock was set since the question, the answer proves nothing: the game asks again.
#pragma once

#include "rules/protocol/packet.h"

#include <cstdint>

void OnCheckServerTime(); // does nothing without a link
void C_P_CheckServerTimeBack(const Value& header, Packet& packet);

// A login asks too.
void serverTimeIsAsked();
void serverTimeHasCome(std::int64_t server_time);

void forgetTimeQuestions(); // over a new connection nothing has been asked yet
