// A few notices are Chinese, as every version has said them. A machine without such letters would show empty
// boxes: there they are said in Thai.
#pragma once

#include "engine/letters.h"
#include "runtime/texts.h"

struct FixedWords
{
	const char* words;
	int text_in_thai;

	std::string readable() const { return drawablePart(words) == words ? words : text(text_in_thai); }
};
