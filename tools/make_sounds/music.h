// The game's two pieces of music, played by the orchestra in instruments.h.
#pragma once

#include "studio.h"

#include <string>
#include <vector>

struct Piece
{
	std::string name; // of its file
	std::string when; // it plays
	Stereo (*play)();
};

const std::vector<Piece>& music();
