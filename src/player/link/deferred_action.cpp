#include "player/link/deferred_action.h"

#include "core/clock.h"
#include "core/steps.h"
#include "player/link/link.h"
#include "runtime/screens/account.h"

#include <utility>

namespace
{
constexpr double poll_period = 0.2; // s

struct DeferredAction
{
	std::function<void()> run, meanwhile;
	double seconds_left = 0;
};

DeferredAction waiting;
Lifetime poll;
bool polls = false;
bool running = false;

void stopPolling()
{
	poll.renew();
	polls = false;
}

void look()
{
	waiting.seconds_left -= poll_period;
	const bool too_late = waiting.seconds_left <= time_rounding;
	if (too_late)
	{
		waiting = {};
		stopPolling();
	}
	if (!CheckNetConnected())
	{
		if (const auto meanwhile = waiting.meanwhile)
			meanwhile();
		return;
	}
	running = true;
	CloseReloginTip();
	stopPolling();
	if (const auto action = std::exchange(waiting, {}).run)
		action();
	running = false;
}
}

void doWhenConnected(std::function<void()> action, double seconds, std::function<void()> meanwhile)
{
	waiting = {std::move(action), std::move(meanwhile), seconds};
	if (!std::exchange(polls, true))
		every(poll_period, poll, look);
}

void onceLinked(std::function<void()> action)
{
	CheckNetConnected(true) ? action() : doWhenConnected(std::move(action));
}

bool linkCameBackForAction()
{
	return running;
}

void dropDeferredAction()
{
	waiting = {};
	stopPolling();
}
