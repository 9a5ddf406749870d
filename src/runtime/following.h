// An open screen follows the data and the day. A screen names the function that fills it, and that function
// runs again whenever the player's data has changed, a new day has begun (also during a night in the
// background) or something with a time limit has run out. It waits while something flies or spins, while an
// overlay is up and while a finger is on the screen.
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

// A result is being shown. No screen is redrawn meanwhile, and the button that bought it rests (resting.h).
// Overlays, reward flights and wheels say so by themselves.
void holdScreensWhile(Node& shown); // until it leaves the screen
void holdScreensFor(double seconds);
bool areScreensHeld();
int holdsSoFar(); // counts up: tells whether a call has begun one

// --- between the screens and the player's data ---
void dataHasChanged();
std::optional<int> runningTimeLimits(); // sales, free hours, daily records; none while there is no player
