// The game opens, closes, crashes, and goes on elsewhere.
#include "playtest.h"

#include "core/clock.h"
#include "core/outside.h"
#include "engine/frame_loop.h"
#include "rules/cards/card_tables.h"
#include "rules/levels/lessons.h"
#include "runtime/reports.h"
#include "runtime/screens/cards.h"
#include "runtime/ui/popup.h"

#include <filesystem>

namespace
{
// Holds through restarts, like the clock.
void setLessons(const Words& words)
{
	if (words.text(0) != "on" && words.text(0) != "off")
		throw Failure("lessons are on or off");
	ENABLE_ROOKIE2 = words.text(0) == "on";
}

void start()
{
	openGame(setup);
	is_open = true;
	watchAnew();
	playFrame(frame_seconds);
}

void restart()
{
	closeGame();
	start();
}

void kill()
{
	abandonGame();
	start();
}

// Each device has its files in a folder of its own, inside the folder of the device called "first". All
// belong to one person: a guest is another player on each, a social account is the same player on all.
void changeDevice(const Words& words)
{
	namespace fs = std::filesystem;
	const std::string& name = words.text(0);
	if (name.find_first_of("/.") != std::string::npos)
		throw Failure("this is no name for a device: " + name);
	closeGame();
	const fs::path identity = setup.data / "social_id";
	setup.data = name == "first" ? setup.server_data : setup.server_data / "devices" / name;
	fs::create_directories(setup.data);
	if (const fs::path there = setup.data / identity.filename(); fs::exists(identity) && !fs::exists(there))
		fs::copy_file(identity, there);
	start();
}

// Closes the game and opens it at the server of the friend with this name, or at "home" again.
void visit(const Words& words)
{
	if (!isBareFileName(words.text(0)))
		throw Failure("this is no name for a server: " + words.text(0));
	setup.server = words.text(0) == "home" ? "" : words.text(0);
	restart();
}

void leaveForAWhile(const Words& words)
{
	const double now = wallTime();
	goToBackground();
	setWallTime(now + words.number(0));
	comeToForeground();
	playFrame(frame_seconds);
}

void playLevel(const Words& words)
{
	if (!playLevelRecord(words.from(0)))
		throw Failure("this level does not open: " + words.from(0));
}

void openLayout(const Words& words)
{
	static Popup shown;
	shown.open(words.text(0));
}

void openScreen(const Words& words)
{
	if (words.text(0) == "heroes")
		showHeroCards(words.has(1) ? words.whole(1) : active_hero);
	else if (words.text(0) == "equipment")
		showEquipment();
	else
		throw Failure("there is no such screen: " + words.text(0));
	pass(1);
}
}

Commands appCommands()
{
	return {
		{"lessons on/off", "off: new players skip the naming, the story and the lessons", setLessons},
		{"debug on/off", "the next start is one with --debug",
			[](const Words& words) { setup.debug = words.text(0) == "on"; }},
		{"start", "opens the game", [](const Words&) { start(); }},
		{"restart", "closes the game properly and opens it again on the same data",
			[](const Words&) { restart(); }},
		{"kill", "opens the game again as after a crash", [](const Words&) { kill(); }},
		{"device NAME", "restarts as another device at the same server; 'first' returns", changeDevice},
		{"visit NAME", "restarts at this friend's server; 'home' returns", visit},
		{"background SECONDS", "leaves the app for so long", leaveForAWhile},
		{"level FILE", "plays this level file at once, past map and energy", playLevel},
		{"popup LAYOUT", "opens any layout as a popup, to look at it", openLayout},
		{"open SCREEN", "heroes [SLOT] or equipment: the screens to which no button leads", openScreen},
	};
}
