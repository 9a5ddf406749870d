#include "player/progress/upload.h"

#include "runtime/edition.h"

#include <string>

Value::Record itemsUsed(const LevelResult& result)
{
	Value::Record items;
	for (const auto& [item, count] : result.items_used)
		items.emplace(std::to_string(item), count);
	return items;
}

Value::List uploadArguments(const LevelResult& result, std::int64_t stars)
{
	constexpr double version_part = 1000;
	return {result.level, result.score, stars, result.moves, result.seconds, result.time, itemsUsed(result),
		SERVER_VERSION / version_part};
}
