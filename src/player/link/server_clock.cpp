#include "player/link/server_clock.h"

#include "core/clock.h"
#include "player/client.h"
#include "player/link/link.h"

#include <cmath>
#include <deque>

namespace
{
constexpr double longest_hitch = 60; // s by which the device's clock may run ahead of the game's time

std::deque<double> asked; // for each answer that is to come, how far the clock was ahead then

double clockAhead()
{
	return wallTime() - gameTime();
}
}

void OnCheckServerTime()
{
	if (!g_client.IsInGame() || !CheckNetConnected())
		return;
	Packet packet;
	packet.write(g_client.GetPlayerId());
	sendWorld("C_P_CheckServerTime", packet);
	serverTimeIsAsked();
	awaitBytes();
}

void C_P_CheckServerTimeBack(const Value&, Packet& packet)
{
	serverTimeHasCome(packet.read().whole());
}

void serverTimeIsAsked()
{
	asked.push_back(clockAhead());
}

void serverTimeHasCome(std::int64_t server_time)
{
	const double ahead_then = asked.empty() ? clockAhead() : asked.front();
	if (!asked.empty())
		asked.pop_front();
	if (std::abs(clockAhead() - ahead_then) > longest_hitch)
		OnCheckServerTime();
	else
		compareClocks(server_time);
}

void forgetTimeQuestions()
{
	asked.clear();
}
