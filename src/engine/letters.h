// Thai and whatever else the machine has letters for, set as lines. A text is measured once for all windows, so lines break at the same
// place on each of them.
#pragma once

#include "engine/canvas.h"
#include "engine/pictures.h"

#include <string>
#include <vector>

// The lines as they will be set. Thai has no blanks between words: a dictionary tells where they end, and
// assets/texts/whole_words.json adds the game's own. Only a word that is wider than the line is broken. A
// text may show a good place with a blank of no width (U+200B).
std::vector<std::string> textLines(const std::string& text, const TextStyle& style);

// As much of the text as has room, and "…" for the rest. A height of 0 is any.
std::string textCutTo(const std::string& text, const TextStyle& style, Size room);

std::string drawablePart(const std::string& text); // without the letters that no face of this machine has

bool beginsWithMark(std::string_view text); // a vowel or tone that stands on the letter before it

struct TextPicture
{
	Picture* picture = nullptr; // none for an empty text
	Rect area;                  // where it lies, seen from the lower left corner of the text's box
};
TextPicture textPicture(const std::string& text, const TextStyle& style, int align, Color color);
