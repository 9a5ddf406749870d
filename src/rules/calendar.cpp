#include "rules/calendar.h"

#include <array>

std::tm dateOf(std::int64_t time)
{
	const std::time_t seconds = time;
	std::tm date = {};
	localtime_r(&seconds, &date);
	return date;
}

std::string dateInWords(std::int64_t time, const char* format)
{
	const std::tm date = dateOf(time);
	std::array<char, 64> words = {};
	std::strftime(words.data(), words.size(), format, &date);
	return words.data();
}

int weekdayOf(std::int64_t time)
{
	return dateOf(time).tm_wday + 1;
}

bool isSunday(std::int64_t time)
{
	return weekdayOf(time) == SUNDAY;
}

int dayOfYear(std::int64_t time)
{
	return dateOf(time).tm_yday + 1;
}

int yearOf(std::int64_t time)
{
	return dateOf(time).tm_year + 1900;
}

std::int64_t midnightOf(std::int64_t time, int days_later)
{
	const std::tm date = dateOf(time);
	std::tm midnight = {};
	midnight.tm_year = date.tm_year;
	midnight.tm_mon = date.tm_mon;
	midnight.tm_mday = date.tm_mday + days_later;
	midnight.tm_isdst = -1;
	return std::mktime(&midnight);
}

std::int64_t localTime(int year, int month, int day, int hour, int minute, int second)
{
	std::tm date = {};
	date.tm_year = year - 1900;
	date.tm_mon = month - 1;
	date.tm_mday = day;
	date.tm_hour = hour;
	date.tm_min = minute;
	date.tm_sec = second;
	date.tm_isdst = -1;
	return std::mktime(&date);
}
