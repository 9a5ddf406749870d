// How numbers, versions, times and names are written on the screen, and what may be written at all.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// A version a.b.c.d is one number: a x 100,000,000 + b x 1,000,000 + c x 1000 + d.
std::string getDotNumberString(int version);      // a.b.c
std::string getTotalDotNumberString(int version); // a.b.c.d
std::string getNoDotString(int version);          // abcd
std::string getNoDotString2(int version);         // abc
std::string getBigVersionString(int version);     // a

// The installed app's version: "2.1.0.6" reads as 2106. Where the phone tells none, a fixed number.
std::string getNormalVersionNumber(std::string_view app_version);
int getNormalVersion();
int installedAppVersion(); // the same on every kind of phone; 0 when it tells none

std::string getCommaNumberString(long long number); // coins and gold: 1,234,567
std::string getNumberBySymbol(long long score);     // scores: 1,500, but 1000 and 1000,000
std::string getTimeFromSeconed(int seconds);        // 01:05:09; a day is 24:00:00
std::string getTimeSys(int seconds);                // the same
std::string getLastTimeSys(int seconds);            // 1:05:09

std::vector<std::string> Split(std::string_view text, std::string_view separator);

// Parses {"id":"42","st":"ok"}: the form in which some answers of `phone/` come.
std::map<std::string, std::string> GetPayInfoTable(std::string_view text);

// --- Currently unused: kept as part of the interface.

// Breaks a text into lines of this width: a Latin letter is half as wide as a Thai one. Tells how many
// characters there are, new lines left out.
struct AdaptedText
{
	std::string text;
	int characters;
};
AdaptedText getAdaptStringWithLineWidth(std::string_view text, double width);
int getTextLines(std::string_view text);
int countCharacters(std::string_view text);

int getDailySignCount(std::uint32_t daily_mask); // days signed in, of thirty
