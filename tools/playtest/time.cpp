// The clock, and waiting: for a while, or until the game wants something of the player.
#include "playtest.h"

#include "core/clock.h"
#include "engine/frame_loop.h"
#include "engine/scene/widgets.h"
#include "players/freeze_watch.h"
#include "players/pupil.h"
#include "runtime/reports.h"
#include "runtime/screens/tutorial.h"

#include <algorithm>
#include <ctime>
#include <nlohmann/json.hpp>

namespace
{
FreezeWatch watch;

// This is asked ten times a second, so it begins with the topmost buttons and ends at the first that can be
// pressed.
bool canPressAnything()
{
	const std::vector<Button*> buttons = visibleButtons();
	return std::any_of(
		buttons.rbegin(), buttons.rend(), [](const Button* button) { return canBePressed(*button); });
}

Glance glance()
{
	const nlohmann::json board = boardReport();
	const bool can_press = canPressAnything();
	if (board["state"] != "playing")
		return {.can_press = can_press};
	return {.can_press = can_press,
		.popup_open = !screenReport()["popups"].empty(),
		.in_level = true,
		.board_ready = board["busy"] == false,
		.lesson = checkIsRookieStep(),
		.moves = board["made"],
		.pieces = board["rows"].dump() + board["score"].dump()}; // the same pieces may come again
}

void passAndLook(double seconds)
{
	playQuickly(seconds);
	if (const char* trouble = watch.look(glance(), gameTime()))
		throw Failure(std::string(trouble) + ": " + screenInNames().dump());
}

bool somebodyIsAsked()
{
	const nlohmann::json screen = screenReport();
	const nlohmann::json board = boardReport();
	if (!screen["popups"].empty() || whatTheLessonAsks())
		return true;
	if (board.is_object() && board.value("state", "none") != "none")
		return board["state"] != "playing" || !board.value("busy", true);
	return !screen["buttons"].empty();
}

void setClock(const Words& words)
{
	std::tm day = {};
	std::istringstream in(words.text(0));
	char dash = 0, colon = 0, t = 0;
	in >> day.tm_year >> dash >> day.tm_mon >> dash >> day.tm_mday >> t >> day.tm_hour >> colon >>
		day.tm_min >> colon >> day.tm_sec;
	day.tm_year -= 1900;
	day.tm_mon -= 1;
	day.tm_isdst = -1;
	if (!in || t != 'T')
		throw Failure("write the clock as 2026-03-02T09:00:00");
	setWallTime(static_cast<double>(std::mktime(&day)));
}

// Hours east of Greenwich. `clock` is read in this zone from now on.
void setZone(const Words& words)
{
	setenv("TZ", ("HERE" + std::to_string(-words.whole(0))).c_str(), 1);
	tzset();
}
}

void watchAnew()
{
	watch = FreezeWatch(gameTime());
}

void pass(double seconds)
{
	for (double left = seconds; left > 0; left -= look_every)
		passAndLook(std::min(left, look_every));
}

void settle()
{
	playFrame(frame_seconds);
	while (!somebodyIsAsked())
		passAndLook(look_every);
}

Commands timeCommands()
{
	return {
		{"clock 2026-03-02T09:00:00", "sets the device's clock, which then runs with the game", setClock},
		{"zone HOURS", "sets the time zone, east of Greenwich", setZone},
		{"wait SECONDS", "lets game time pass", [](const Words& words) { pass(words.number(0)); }},
		{"settle",
			"waits until the game wants input or the level is over; fails if it has frozen.\n"
			"What a press opens takes a moment: `wait 1` after each such press, then `settle`",
			[](const Words&) { settle(); }},
	};
}
