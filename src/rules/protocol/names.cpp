#include "rules/protocol/names.h"

#include <algorithm>
#include <cstdint>
#include <optional>
#include <utility>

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

// Takes the first character off the text; none when the bytes are no UTF-8.
std::optional<std::uint32_t> takeCharacter(std::string_view& text)
{
	const auto first = static_cast<unsigned char>(text.front());
	const int length = lengthOf(first);
	if (length == 0 || static_cast<std::size_t>(length) > text.size())
		return {};
	std::uint32_t character = length == 1 ? first : first & (0x7fu >> length);
	for (int k = 1; k < length; ++k)
	{
		const auto next = static_cast<unsigned char>(text[static_cast<std::size_t>(k)]);
		if ((next & 0xc0) != 0x80)
			return {};
		character = character << 6 | (next & 0x3f);
	}
	const bool surrogate = character >= 0xd800 && character < 0xe000;
	if (character < smallest[length] || surrogate || character > 0x10ffff)
		return {};
	text.remove_prefix(static_cast<std::size_t>(length));
	return character;
}

// First and last of each range. Spaces, letters that only fill, and marks that only steer other letters.
constexpr std::pair<std::uint32_t, std::uint32_t> unseen[] = {{0, 0x20}, {0x7f, 0xa0}, {0xad, 0xad},
	{0x34f, 0x34f}, {0x61c, 0x61c}, {0x115f, 0x1160}, {0x1680, 0x1680}, {0x17b4, 0x17b5}, {0x180b, 0x180f},
	{0x2000, 0x200f}, {0x2028, 0x202f}, {0x205f, 0x206f}, {0x2800, 0x2800}, {0x3000, 0x3000},
	{0x3164, 0x3164}, {0xfe00, 0xfe0f}, {0xfeff, 0xfeff}, {0xffa0, 0xffa0}, {0xe0000, 0xe0fff}};

bool isSeen(std::uint32_t character)
{
	return std::ranges::none_of(
		unseen, [=](const auto& range) { return character >= range.first && character <= range.second; });
}

// Says how the character before it looks, as in a red heart.
bool belongsToTheLast(std::uint32_t character)
{
	return character >= 0xfe00 && character <= 0xfe0f;
}
}

bool checkUtfBytes(std::string_view text)
{
	while (!text.empty())
		if (const auto character = takeCharacter(text); !character || isControl(*character))
			return true;
	return false;
}

std::string_view withoutBlankEnds(std::string_view text)
{
	std::size_t begin = text.size(), end = 0;
	for (std::string_view rest = text; !rest.empty();)
	{
		const std::size_t here = text.size() - rest.size();
		const auto character = takeCharacter(rest);
		if (!character)
			return text;
		const bool is_seen = isSeen(*character);
		if (is_seen)
			begin = std::min(begin, here);
		if (is_seen || (end == here && belongsToTheLast(*character)))
			end = text.size() - rest.size();
	}
	return begin < end ? text.substr(begin, end - begin) : std::string_view();
}

bool safeCheck(std::string_view text)
{
	return text.find_first_of("\\'\"()=%") == std::string_view::npos;
}
