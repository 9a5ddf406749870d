#include "runtime/text/formats.h"

#include "phone/phone.h"
#include "runtime/edition.h"

#include <algorithm>
#include <bit>
#include <cstdio>
#include <cstdlib>

namespace
{
struct Version
{
	explicit Version(int number)
		: a(std::to_string(number / 100'000'000)), b(std::to_string(number / 1'000'000 % 100)),
		  c(std::to_string(number / 1000 % 1000)), d(std::to_string(number % 1000))
	{
	}
	std::string a, b, c, d;
};

std::string clockText(const char* pattern, int seconds)
{
	char result[32];
	std::snprintf(result, sizeof result, pattern, seconds / 3600, seconds / 60 % 60, seconds % 60);
	return result;
}

// Bytes of the character that begins here; a text that was cut off ends where it ends.
std::size_t characterLength(std::string_view text, std::size_t at)
{
	const auto first = static_cast<unsigned char>(text[at]);
	const std::size_t length = first < 0xC0 ? 1 : first < 0xE0 ? 2 : first < 0xF0 ? 3 : 4;
	return std::min(length, text.size() - at);
}

std::string_view withoutEnds(std::string_view text)
{
	return text.size() < 2 ? std::string_view() : text.substr(1, text.size() - 2);
}
}

std::string getDotNumberString(int version)
{
	const Version v(version);
	return v.a + "." + v.b + "." + v.c;
}

std::string getTotalDotNumberString(int version)
{
	return getDotNumberString(version) + "." + Version(version).d;
}

std::string getNoDotString(int version)
{
	return getNoDotString2(version) + Version(version).d;
}

std::string getNoDotString2(int version)
{
	const Version v(version);
	return v.a + v.b + v.c;
}

std::string getBigVersionString(int version)
{
	return Version(version).a;
}

// Every other character: the digits of "2.1.0.6". Stored versions were made this way, so "1.10.2" stays "11."
std::string getNormalVersionNumber(std::string_view app_version)
{
	std::string result;
	for (std::size_t i = 0; i < app_version.size(); i += 2)
		result += app_version[i];
	return result;
}

int getNormalVersion()
{
	constexpr int no_version = 111111;
	if (TARGET_PLATFORM_ID != PLATFORM_ANDROID)
		return no_version;
	return std::atoi(getNormalVersionNumber(cGetAndroidVersion()).c_str());
}

int installedAppVersion()
{
	const bool android = TARGET_PLATFORM_ID == PLATFORM_ANDROID;
	return std::atoi(getNormalVersionNumber(android ? cGetAndroidVersion() : cGetAppVersion()).c_str());
}

std::string getCommaNumberString(long long number)
{
	std::string result = std::to_string(number);
	const int first_digit = number < 0 ? 1 : 0;
	for (int i = static_cast<int>(result.size()) - 3; i > first_digit; i -= 3)
		result.insert(static_cast<std::size_t>(i), 1, ',');
	return result;
}

std::string getNumberBySymbol(long long score)
{
	if (score <= 1000)
		return std::to_string(score);
	char last_digits[8];
	std::snprintf(last_digits, sizeof last_digits, ",%03d", static_cast<int>(score % 1000));
	return std::to_string(score / 1000) + last_digits;
}

std::string getTimeFromSeconed(int seconds)
{
	return clockText("%02d:%02d:%02d", seconds);
}

std::string getTimeSys(int seconds)
{
	return clockText("%02d:%02d:%02d", seconds);
}

std::string getLastTimeSys(int seconds)
{
	return clockText("%d:%02d:%02d", seconds);
}

AdaptedText getAdaptStringWithLineWidth(std::string_view text, double width)
{
	AdaptedText result{"", 0};
	double line = 0;
	for (std::size_t at = 0; at < text.size();)
	{
		const std::size_t length = characterLength(text, at);
		const bool narrow = static_cast<unsigned char>(text[at]) < 0x80;
		result.text += text.substr(at, length);
		if (text[at] == '\n')
			line = 0;
		else
		{
			line += narrow ? 0.5 : 1;
			++result.characters;
		}
		if (line >= width)
		{
			result.text += '\n';
			line = 0;
		}
		at += length;
	}
	return result;
}

int getTextLines(std::string_view text)
{
	return 1 + static_cast<int>(std::count(text.begin(), text.end(), '\n'));
}

int countCharacters(std::string_view text)
{
	int count = 0;
	for (std::size_t at = 0; at < text.size(); at += characterLength(text, at))
		++count;
	return count;
}

int getDailySignCount(std::uint32_t daily_mask)
{
	constexpr std::uint32_t thirty_days = (1u << 30) - 1;
	return std::popcount(daily_mask & thirty_days);
}

std::vector<std::string> Split(std::string_view text, std::string_view separator)
{
	std::vector<std::string> pieces;
	std::size_t from = 0;
	for (std::size_t at; (at = text.find(separator, from)) != std::string_view::npos;
		from = at + separator.size())
		pieces.emplace_back(text.substr(from, at - from));
	pieces.emplace_back(text.substr(from));
	return pieces;
}

std::map<std::string, std::string> GetPayInfoTable(std::string_view text)
{
	std::map<std::string, std::string> result;
	for (const std::string& entry : Split(withoutEnds(text), ","))
		if (const auto parts = Split(entry, ":"); parts.size() > 1)
			result[std::string(withoutEnds(parts[0]))] = withoutEnds(parts[1]);
	return result;
}
