// The scores and stars of won games of a level, as its trial games have measured them. A win's `standing` is
// its quantile: the share of all wins that score less, from 0 up to 1.
#pragma once

#include <array>
#include <cstdint>

// The gates ask for a little more than 2.6 stars a level: so many of the won games miss the second and third.
constexpr double miss_second_star = 0.05, miss_third_star = 0.28;

// The quantiles whose scores a level's file holds, as "wins" in "trial".
inline constexpr std::array noted_standings = {0.0, 0.5, 0.9, 0.99};

std::int64_t starsOfWin(std::int64_t level, double standing); // reads no file
std::int64_t scoreOfWin(std::int64_t level, double standing); // 0 when there is no such level
