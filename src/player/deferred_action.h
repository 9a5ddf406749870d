// Some things need a server that cannot be reached just now. The screen leaves behind what it wanted to do,
// and it is done when the link is back in time. One such thing waits at a time: a later one takes its place.
#pragma once

#include <functional>

constexpr double deferred_seconds = 5;
constexpr double deferred_daily_seconds = 20; // for the daily sign-in

// `meanwhile` is asked again and again as long as the link is down.
void doWhenConnected(
	std::function<void()> action, double seconds = deferred_seconds, std::function<void()> meanwhile = {});

// At once when there is a link; else the player is told, and it waits for one.
void onceLinked(std::function<void()> action);

bool linkCameBackForAction(); // while such an action runs
void dropDeferredAction();    // a new start of the game
