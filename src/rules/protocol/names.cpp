#include "rules/protocol/names.h"

#include <cstdint>

namespace
{
// The first code point of a length; a shorter form of the same character is no UTF-8.
constexpr std::uint32_t smallest[] = {0, 0, 0x80, 0x800, 0x10000};

int lengthOf(unsigned char first)
{
	if (first < 0x80)
		return 1;
	if (first >= 0xc2 && first < 0xe0)
		return 2;
	if (first >= 0xe0 && first < 0xf0)
		return 3;
	return first >= 0xf0 && first < 0xf5 ? 4 : 0;
}

bool isControl(std::uint32_t character)
{
	return character < 0x20 || (character >= 0x7f && character < 0xa0);
}
}

bool checkUtfBytes(std::string_view text)
{
	for (std::size_t i = 0; i < text.size();)
	{
		const auto first = static_cast<unsigned char>(text[i]);
		const int length = lengthOf(first);
		if (length == 0 || i + static_cast<std::size_t>(length) > text.size())
			return true;
		std::uint32_t character = length == 1 ? first : first & (0x7fu >> length);
		for (int k = 1; k < length; ++k)
		{
			const auto next = static_cast<unsigned char>(text[i + static_cast<std::size_t>(k)]);
			if ((next & 0xc0) != 0x80)
				return true;
			character = character << 6 | (next & 0x3f);
		}
		const bool surrogate = character >= 0xd800 && character < 0xe000;
		if (character < smallest[length] || surrogate || character > 0x10ffff || isControl(character))
			return true;
		i += static_cast<std::size_t>(length);
	}
	return false;
}

bool safeCheck(std::string_view text)
{
	return text.find_first_of("\\'\"()=%") == std::string_view::npos;
}
