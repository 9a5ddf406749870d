// A TLS connection over one of `dialServer`'s transports. It is up only when the peer has shown a certificate
// for this host that the machine trusts.
#pragma once

#include "phone/link.h"

std::unique_ptr<Wire> dialSecurely(const std::string& host, std::int64_t port, WireEvents events);
