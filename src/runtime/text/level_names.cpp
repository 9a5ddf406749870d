#include "runtime/text/level_names.h"

#include "runtime/text/texts.h"

int levelNumber(std::int64_t level)
{
	return static_cast<int>(level % 1000);
}

std::string levelName(std::int64_t number)
{
	return text(14) + std::to_string(number) + text(111);
}

std::string levelAndAbove(std::int64_t level)
{
	constexpr int text_level = 2336;
	constexpr int text_and_above = 133;
	return text(text_level) + std::to_string(levelNumber(level)) + text(text_and_above);
}
