// The window on a desktop: its size, what the player does in it, frames at an even pace, its title, and the
// clipboard. A game without a window has a title and a clipboard of its own.
#pragma once

#include "engine/screen.h"

#include <functional>
#include <optional>
#include <string>

struct WindowEvents
{
	std::function<void()> back_key;
	std::function<void()> background; // the window was minimised
	std::function<void()> foreground;
	std::function<bool()> leaves_with_focus; // if true, losing the keyboard focus counts as being minimised
};

// Opens the window in the size `wish`, as far as it fits the display; without `wish`, as large as fits. The
// aspect ratio stays for the run. False when there is no display; throws when that can't show a picture.
bool openWindow(const char* title, WindowEvents events, std::optional<Screen> wish = {});
// Reports touches and keys. False when the player closed the window, or the display has gone.
bool readInput();
void showFrame();      // draws the running scene
double frameSeconds(); // how much game time the next frame takes: asked for once a frame
void closeWindow();    // for tests: the game's own window goes with its process

// The title is all that a player sees of a minimised game.
enum class Attention
{
	none,
	asked, // the task bar marks the window until the player comes back to it
};
const std::string& windowTitle();
void setWindowTitle(const std::string& title, Attention attention = Attention::none);

std::string clipboardText();
void setClipboardText(const std::string& text);
