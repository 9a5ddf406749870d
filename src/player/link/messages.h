// Messages by their names. Every message starts with the number of its name; one that comes in goes to the
// handler that stands beside its name in the table of `messages.cpp`.
#pragma once

#include "rules/protocol/packet.h"

#include <cstdint>
#include <string_view>

extern Packet SendPacket; // filled by the sender
extern Packet RecvPacket; // the message that is being handled

// A name that is not in the table is logged, and nothing is sent.
void SendServer(std::string_view name, std::int64_t account_id, Packet& packet, int service = 0);

// A message that has come in, or a list of them. The frame's header goes to every handler.
void DISPATCH_NET(const Value& header, const Value& message);
