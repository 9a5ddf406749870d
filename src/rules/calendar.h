// The device's calendar, as the rules of days and weeks read it.
#pragma once

#include <cstdint>
#include <ctime>
#include <string>

constexpr std::int64_t ONE_DAY_SEC = 86400;
// Seconds between the clocks of game and server. Beyond that, the game asks to set the device's clock right.
constexpr std::int64_t clocks_may_differ = 3600;

constexpr int SUNDAY = 1; // the servers' count of weekdays
constexpr int MONDAY = 2;

std::tm dateOf(std::int64_t time);
std::string dateInWords(std::int64_t time, const char* format); // as std::strftime has it
int weekdayOf(std::int64_t time);                               // SUNDAY to 7
bool isSunday(std::int64_t time);
int dayOfYear(std::int64_t time); // 1 to 366
int yearOf(std::int64_t time);
std::int64_t midnightOf(std::int64_t time, int days_later = 0); // at which the day of this time began
std::int64_t localTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);
