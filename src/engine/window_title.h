// The window's title is all that a player sees of a minimised game. A game without a window has one too.
#pragma once

#include <string>

enum class Attention
{
	none,
	asked, // the task bar marks the window until the player comes back to it
};

const std::string& windowTitle();
void setWindowTitle(const std::string& title, Attention attention = Attention::none);
