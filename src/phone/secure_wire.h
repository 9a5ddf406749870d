// A connection that nobody on the way can read or change: TLS over one of `dialServer`'s wires. It is up only
// when the other end has shown a certificate for this host that the machine trusts.
#pragma once

#include "phone/link.h"

std::unique_ptr<Wire> dialSecurely(const std::string& host, std::int64_t port, WireEvents events);
