// Text layout, for Thai and any other script for which the machine has a font. A text is measured
// independently of the window's size, so lines break at the same places in every window.
#pragma once

#include "engine/draw/canvas.h"
#include "engine/draw/pictures.h"

#include <string>
#include <vector>

// Breaks a text into lines. Thai has no spaces between words: a dictionary tells where they end, and
// assets/texts/whole_words.json adds the game's own words. Only a word that is wider than the line is broken.
// A text may mark a good break with a zero-width space (U+200B).
std::vector<std::string> textLines(const std::string& text, const TextStyle& style);

// What a text takes at most: quicker than `textSize`, for trying many texts or sizes.
Size roomForText(const std::string& text, const TextStyle& style);

// As much of the text as fits, and "…" for the rest. A height of 0 means no limit.
std::string textCutTo(const std::string& text, const TextStyle& style, Size room);

std::string drawablePart(const std::string& text); // without the characters that no installed font has

bool beginsWithMark(std::string_view text); // a vowel or tone that stands on the letter before it
// A Thai vowel or mark and its consonant, each in UTF-8: nothing is cut between them.
bool belongTogether(const std::string& letter, const std::string& next);

struct TextPicture
{
	Picture* picture = nullptr; // none for an empty text
	Rect area;                  // where it lies, seen from the lower left corner of the text's box
};
TextPicture textPicture(const std::string& text, const TextStyle& style, int align, Color color);
