// An action that needs the server while the link is down. The screen leaves the action here, and it runs if
// the link is back in time. One action waits at a time: a later one replaces it.
#pragma once

#include <functional>

constexpr double deferred_seconds = 5;
constexpr double deferred_daily_seconds = 20; // for the daily sign-in

// `meanwhile` is called again and again while the action waits.
void doWhenConnected(
	std::function<void()> action, double seconds = deferred_seconds, std::function<void()> meanwhile = {});

// Runs at once when there is a link; else the player is told, and the action waits for the link.
void onceLinked(std::function<void()> action);

bool linkCameBackForAction(); // while such an action runs
void dropDeferredAction();    // a new start of the game
