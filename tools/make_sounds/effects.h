// The game's sound effects: a table in which each effect is a few lines that a person can tune.
#pragma once

#include "studio.h"

#include <string>
#include <vector>

struct Effect
{
	std::string name; // of its file
	std::string when; // it plays
	Sound sound;
};

std::vector<Effect> effects();
