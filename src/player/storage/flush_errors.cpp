#include "player/storage/flush_errors.h"

#include "core/log.h"
#include "phone/web.h"
#include "player/client.h"
#include "player/link/link.h"
#include "player/link/messages.h"
#include "runtime/edition.h"

namespace
{
constexpr int nobody = -2; // in a report that comes before there is a player

std::vector<FlushError> pending;
}

void sendFlushErrors()
{
	for (const FlushError& error : GetFlushError())
	{
		dlog("flush error type:", error.type, ", from:", error.from);
		pending.push_back(error);
	}
	if (pending.empty() || !CheckNetConnected())
		return;
	Packet packet;
	packet.write(g_client.player ? g_client.GetPlayerId() : nobody);
	packet.write(SERVER_VERSION);
	packet.write(static_cast<int>(pending.size()));
	for (const FlushError& error : std::exchange(pending, {}))
	{
		packet.write(error.type);
		packet.write(error.from);
	}
	sendWorld("C_P_FlushErrorSendServer", packet);
}

void forgetFlushErrors()
{
	pending.clear();
}
