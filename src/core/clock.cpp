#include "core/clock.h"

#include <chrono>
#include <cmath>
#include <optional>

namespace
{
double game_time = 0;
std::int64_t game_frame = 0;
std::optional<double> held_clock; // wall time minus game time, while a test holds the clock
}

double gameTime()
{
	return game_time;
}

std::int64_t gameFrame()
{
	return game_frame;
}

void advanceGameTime(double seconds)
{
	game_time += seconds;
	++game_frame;
}

double wallTime()
{
	if (held_clock)
		return *held_clock + game_time;
	const auto now = std::chrono::system_clock::now().time_since_epoch();
	return std::chrono::duration<double>(now).count();
}

std::int64_t wallSeconds()
{
	return static_cast<std::int64_t>(std::floor(wallTime()));
}

void setWallTime(double seconds)
{
	held_clock = seconds - game_time;
}

void useSystemClock()
{
	held_clock.reset();
}
