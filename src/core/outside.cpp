#include "core/outside.h"

#include <algorithm>
#include <cctype>

namespace
{
constexpr std::size_t longest_name = 100;

bool isDigit(char letter)
{
	return letter >= '0' && letter <= '9';
}

bool fitsFileName(char letter)
{
	const bool latin = (letter >= 'a' && letter <= 'z') || (letter >= 'A' && letter <= 'Z');
	return latin || isDigit(letter) || letter == '-' || letter == '_' || letter == '.';
}
}

bool isWebAddress(std::string_view address)
{
	const auto is_blank = [](unsigned char letter) { return letter <= ' ' || letter == 0x7f; };
	return (address.starts_with("https://") || address.starts_with("http://")) &&
		std::none_of(address.begin(), address.end(), is_blank);
}

bool isBareFileName(std::string_view name)
{
	return !name.empty() && name.size() <= longest_name && name.front() != '.' &&
		std::all_of(name.begin(), name.end(), fitsFileName);
}

bool isDigits(std::string_view text)
{
	return !text.empty() && std::all_of(text.begin(), text.end(), isDigit);
}

std::string inLowerCase(std::string text)
{
	std::ranges::transform(
		text, text.begin(), [](unsigned char letter) { return static_cast<char>(std::tolower(letter)); });
	return text;
}
