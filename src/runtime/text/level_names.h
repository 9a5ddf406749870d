// What players call a level: the river's level 1012 is "ด่านที่ 12".
#pragma once

#include <cstdint>
#include <string>

int levelNumber(std::int64_t level);           // 12 for 1012
std::string levelName(std::int64_t number);    // "ด่านที่ 12" for 12
std::string levelAndAbove(std::int64_t level); // "ด่าน 12 ขึ้นไป" for 1012: where a booster can be used
