// Keeps open screens up to date. A screen registers the function that fills it, and that function runs again
// whenever the player's data has changed, a new day has begun (also during a night in the background) or
// something with a time limit has run out. The redraw is put off while a reward flies or a wheel spins, while
// an overlay is up and while a finger is on the screen. A new day counts from one second after midnight:
// until then yesterday's records still run.
#pragma once

#include "core/lifetime.h"

#include <functional>
#include <optional>
#include <string_view>

class Node;
class Popup;

// `redraw` may also run after the screen has shown its own answer, so it only shows what is there: it starts
// no opening animation, and asks the server at most once for a new day.
void followData(const Popup& screen, std::function<void()> redraw); // until it closes
void followData(const Lifetime& owner, std::function<void()> redraw);

// For a screen that cannot be redrawn for another day: it closes, or asks the server anew.
void followDay(const Popup& screen, std::function<void()> new_day);

void playUnlessPlaying(Node& node, std::string_view timeline); // a redraw starts no glow or sway anew

// A result is being shown. No screen is redrawn meanwhile, and the button that bought it is locked
// (resting.h). Overlays, reward flights and wheels call this themselves.
void holdScreensWhile(Node& shown); // until it leaves the screen
void holdScreensFor(double seconds);
bool areScreensHeld();
int holdsSoFar(); // a counter: compare it to see whether a call has begun a hold

// --- between the screens and the player's data ---
void dataHasChanged();
std::optional<int> runningTimeLimits(); // sales, free hours, daily records; none while there is no player
