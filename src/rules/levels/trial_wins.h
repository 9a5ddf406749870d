// The scores and stars of won games of a level, as its trial games have measured them. A win's `standing` is
// its quantile: the share of all wins that score less, from 0 up to 1.
#pragma once

#include <array>
#include <cstdint>

// The shares of all wins that miss the second and the third star: a win brings 2.67 stars on average, and no
// gate asks for more than 2.63 a level.
constexpr double miss_second_star = 0.05, miss_third_star = 0.28;

// The quantiles whose scores a level's file holds, as "wins" in "trial".
inline constexpr std::array noted_standings = {0.0, 0.5, 0.9, 0.99};

std::int64_t starsOfWin(std::int64_t level, double standing); // reads no file
std::int64_t scoreOfWin(std::int64_t level, double standing); // 0 when there is no such level
