// The two clocks. Game time is the sum of frame times: it stands still while the app is in the background
// and never follows the processor or the calendar. Wall time is the device's clock: days, cooldowns,
// energy. Nobody reads a system clock directly, so a test can hold both.
#pragma once

#include <cstdint>

constexpr double frame_seconds = 1.0 / 60; // the fixed time step of a game without a window
constexpr double time_rounding = 1e-5; // frame times are sums: what is due "now" may miss by the last digits

double gameTime();                    // seconds since the app opened
std::int64_t gameFrame();             // frames since the app opened
void advanceGameTime(double seconds); // one frame; called by the frame loop alone

double wallTime();          // seconds since 1970, with fractions
std::int64_t wallSeconds(); // the same in whole seconds

// For tests: wall time no longer follows the system clock. It starts at `seconds` and runs with game time.
void setWallTime(double seconds);
void useSystemClock();
