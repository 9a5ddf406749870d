// A player as the others see them: a real player or one of the neighbours.
#pragma once

#include "rules/protocol/records.h"

struct Person
{
	std::int64_t id = 0;
	std::string name = {};
	std::int64_t face = 1; // built-in, 1 to 6
	std::int64_t vip = 0;
	std::int64_t highest = 0; // level of the map that is open
	std::int64_t stars = 0;
	std::string words = {};
	SocialProfileRecord shown = {}; // on a social network; most have nothing there
};
