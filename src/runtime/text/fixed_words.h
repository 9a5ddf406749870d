// A few notices are fixed Chinese texts, the same in every version. A machine without a Chinese font would
// show empty boxes, so it shows the Thai text instead.
#pragma once

#include "engine/text/letters.h"
#include "runtime/text/texts.h"

struct FixedWords
{
	const char* words;
	int text_in_thai;

	std::string readable() const { return drawablePart(words) == words ? words : text(text_in_thai); }
};
