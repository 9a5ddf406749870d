// What the player's hand does, on a screen and on the board.
#include "button_names.h"
#include "playtest.h"

#include "core/clock.h"
#include "engine/frame_loop.h"
#include "engine/scene/list_view.h"
#include "engine/scene/touch.h"
#include "engine/scene/widgets.h"
#include "engine/text/text_field.h"
#include "players/pupil.h"
#include "runtime/reports.h"
#include "runtime/screens/tutorial.h"
#include "runtime/ui/popup.h"
#include "tutorial/guide.h"

#include <nlohmann/json.hpp>

#include <random>

namespace
{
constexpr int drag_frames = 8;
const std::string if_too_early = " (too early? Put `settle` after `start`, and `wait 1` and `settle` after "
								 "each press that opens something)";

void drag(Point from, Point to)
{
	touchBegan(0, from);
	playFrame(frame_seconds);
	for (int i = 1; i <= drag_frames && !(from == to); ++i)
	{
		touchMoved(0, between(from, to, static_cast<float>(i) / drag_frames));
		playFrame(frame_seconds);
	}
	touchEnded(0, to);
	playFrame(frame_seconds);
}

void press(const Words& words)
{
	const std::string& name = words.text(0);
	const std::string_view handler = handlerOf(name);
	std::vector<Button*> buttons = visibleButtons();
	std::erase_if(buttons, [&handler](const Button* button) { return button->handler_name != handler; });
	const std::size_t wanted = words.has(1) ? static_cast<std::size_t>(words.whole(1)) : 1;
	if (wanted < 1 || wanted > buttons.size())
		throw Failure("no such button is on the screen: " + name + if_too_early + ", only " +
			screenInNames()["buttons"].dump());
	const Button& button = *buttons[wanted - 1];
	if (!button.isEnabled())
		throw Failure("this button is disabled: " + name);
	if (!canBePressed(button))
		throw Failure("this button is covered: " + name + if_too_early);
	const Point middle = middleOnScreen(button);
	drag(middle, middle);
}

// Two more words, X and Y, may shift the spot: no two clicks of a finger hit quite the same one.
void clickOn(const Words& words)
{
	constexpr double click_takes = 2 * frame_seconds;
	const Point spot = lastTouchPoint() + (words.has(2) ? words.point(2) : Point{});
	for (int left = words.whole(0); left > 0; --left)
	{
		pass(words.number(1) - click_takes);
		drag(spot, spot);
	}
}

void type(const Words& words)
{
	if (!openTextField())
		throw Failure("no text field is open");
	textTyped(words.from(0));
	playFrame(frame_seconds);
}

void goBack(const Words&)
{
	pressBackKey();
	playFrame(frame_seconds);
}

// --- the board ---

Point cell(const Words& words, std::size_t i)
{
	const std::optional<Point> place = cellOnScreen(words.whole(i), words.whole(i + 1));
	if (!place)
		throw Failure("no board is on the screen" + if_too_early);
	return *place;
}

// Makes the move at which the game itself would hint. False when it is not the player's turn.
bool playHint()
{
	const std::optional<BoardMove> move = bestMove();
	if (!move || boardReport().value("busy", true))
		return false;
	drag(*cellOnScreen(move->row, move->column), *cellOnScreen(move->to_row, move->to_column));
	return true;
}

void playOneHint()
{
	if (!playHint())
		throw Failure("no move can be made now" + if_too_early + ": " + screenInNames().dump());
}

void playHints(const Words& words)
{
	playOneHint();
	settle();
	for (int i = words.whole(0); i > 1 && playHint(); --i)
		settle();
}

void swap(const Words& words)
{
	const Point from = cell(words, 0), to = cell(words, 2);
	const bool was_busy = boardReport().value("busy", true);
	drag(from, to);
	if (was_busy || !boardReport().value("busy", true))
		throw Failure("the game does not take this swap: " + screenInNames().dump());
}

// Does what the lesson asks: so many times, or until it asks no more.
void follow(const Words& words)
{
	constexpr int longest_lesson = 200;
	const auto make = [](Stroke stroke) { drag(stroke.from, stroke.to); };
	for (int left = words.has(0) ? words.whole(0) : longest_lesson; left > 0; --left)
		if (!followLesson(pass, make))
		{
			if (words.has(0) || checkIsRookieStep())
				throw Failure("the lesson asks for nothing at step " + currRookieStep());
			return;
		}
	if (!words.has(0))
		throw Failure("the lesson goes round in a ring at step " + currRookieStep());
}

// Prefers buttons that it has pressed less often, and presses now and then before a popup has come to rest.
void wander(const Words& words)
{
	constexpr double pauses[] = {0.1, 0.6, 0.6, 1, 3};
	static std::map<std::string, int> tried;
	std::mt19937 generator(static_cast<unsigned>(words.whole(1)));
	const auto below = [&generator](std::size_t count) { return generator() % count; };
	for (int left = words.whole(0); left > 0; --left)
	{
		std::vector<Button*> buttons = visibleButtons();
		std::erase_if(buttons, [](const Button* button) { return !canBePressed(*button); });
		if (below(20) == 0)
			goBack(words);
		else if (below(2) == 0 && playHint())
			pass(2);
		else if (buttons.empty() || below(10) == 0)
		{
			const Point anywhere{static_cast<float>(below(320)), static_cast<float>(below(480))};
			drag(anywhere, anywhere);
		}
		else
		{
			const Button* one = buttons[below(buttons.size())];
			const Button* other = buttons[below(buttons.size())];
			const Button& chosen = *(tried[one->handler_name] <= tried[other->handler_name] ? one : other);
			++tried[chosen.handler_name];
			const Point middle = middleOnScreen(chosen);
			drag(middle, middle);
		}
		pass(pauses[below(std::size(pauses))]);
	}
}

void use(const Words& words)
{
	const Point target = cell(words, 1);
	if (!armBooster(words.whole(0)))
		throw Failure("this booster cannot be used now: " + words.text(0));
	playFrame(frame_seconds);
	drag(target, target);
}
}

Commands fingerCommands()
{
	return {
		{"tap X Y", "taps a point of the 320 x 480 screen; the origin is at the lower left",
			[](const Words& words) { drag(words.point(0), words.point(0)); }},
		{"drag X Y X2 Y2", "drags a finger from one point to another",
			[](const Words& words) { drag(words.point(0), words.point(2)); }},
		{"wheel X Y NOTCHES", "turns the mouse's wheel over a point; notches below 0 lead down a list",
			[](const Words& words)
			{
				wheelTurned(words.point(0), {0, words.number(2)});
				playFrame(frame_seconds);
			}},
		{"press NAME [N]",
			"taps the N-th visible button of this name, such as map.calendar (the names stand in\n"
			"tools/playtest/button_names.h); fails if it is disabled or covered",
			press},
		{"again N SECONDS",
			"taps the last spot N times more, so many seconds apart, whatever lies there by then", clickOn},
		{"type TEXT", "types into the open text field", type},
		{"back", "presses the back key", goBack},
		{"swap ROW COL ROW2 COL2",
			"drags a piece onto its neighbour; row 1 is at the bottom. Fails if the game takes no swap",
			swap},
		{"hint", "makes the move that the game would hint at, without waiting for its end",
			[](const Words&) { playOneHint(); }},
		{"hints N", "makes up to N such moves, each to its end", playHints},
		{"use KIND ROW COL", "arms a booster (3 is the hammer) and taps the cell", use},
		{"follow [N]", "does what the lesson asks: N touches, or to its end", follow},
		{"wander N SEED", "makes N random presses, taps and moves", wander},
	};
}
