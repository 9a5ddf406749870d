// Font fallback: which installed font shows a character. Players' names may be in any script, so a line is
// split into runs: characters of one font and one script, which are shaped together.
#pragma once

#include <SDL_ttf.h>

#include <string>
#include <vector>

constexpr int measure_size = 64; // pixels; fine enough for any line

struct Typeface;
struct Script;

struct Run
{
	Typeface* face;
	const Script* script;
	std::u32string letters;

	// Both fonts are set up for this run's script.
	TTF_Font* fontToMeasure() const; // always of `measure_size`
	TTF_Font* fontToDraw() const;
};

std::vector<Run> runsOf(std::u32string_view line, bool bold); // from left to right
bool hasFaceFor(char32_t letter);
bool isMark(char32_t letter); // stands above or below the letter before it
