// Thai, Latin and digits, set as lines. A text is measured once for all windows, so lines break at the same
// place on each of them.
#pragma once

#include "engine/canvas.h"
#include "engine/pictures.h"

#include <string>
#include <vector>

// The lines as they will be set. Thai has no blanks between words: a line ends where a syllable does, as far
// as the letters tell, and never before a mark or behind a vowel that belongs to the next letter. A text may
// show a good place with a blank of no width (U+200B).
std::vector<std::string> textLines(const std::string& text, const TextStyle& style);

struct TextPicture
{
	Picture* picture = nullptr; // none for an empty text
	Rect area;                  // where it lies, seen from the lower left corner of the text's box
};
TextPicture textPicture(const std::string& text, const TextStyle& style, int align, Color color);
