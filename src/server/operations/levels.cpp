// Levels begin and end, gates open.
#include "rules/cooldown_ids.h"
#include "rules/cooldowns.h"
#include "rules/gates.h"
#include "rules/level_results.h"
#include "rules/result_codes.h"
#include "server/operations/tables.h"

namespace
{
// One more level, at this time, for the mission of the day.
OperationResult countTodaysLevel(PlayerData& player, const Arguments& arguments)
{
	if (isRunning(player.cooldowns, COOL_EVENT_DAY_MISSION, wholeAt(arguments, 0)))
		++player.cooldowns.at(COOL_EVENT_DAY_MISSION).Flag3;
	return {};
}

// The level, boosters as [chosen, price, free], the time.
OperationResult startLevel(PlayerData& player, const Arguments& arguments)
{
	const std::int64_t time = wholeAt(arguments, 2);
	const Value offers = arguments.size() > 1 ? arguments[1] : Value();
	const auto price = [&offers](std::size_t slot) { return offers[slot][1].whole(); };
	const bool paid = price(0) >= 0 && price(1) >= 0 && price(2) >= 0 &&
		bookLevelStart(booksOf(player), {wholeAt(arguments, 0), price(0), price(1) + price(2), time});
	if (!paid)
		return {ERROR_INDEX};
	for (std::size_t slot = 0; slot < offers.list().size(); ++slot)
		if (offers[slot][2].truth())
			addCooldown(player,
				newCooldown(composedCooldown(COOL_EVENT_VIP2_FREE_ITEM, static_cast<std::int64_t>(slot) + 1),
					COOLDOWN_DAY, 1, time, time));
	return {};
}

// The level, its score and stars, moves, seconds, the time. Stars are counted here again.
OperationResult endLevel(PlayerData& player, const Arguments& arguments)
{
	const BookedResult result{wholeAt(arguments, 0), wholeAt(arguments, 1), wholeAt(arguments, 5)};
	const bool was_left = wholeAt(arguments, 3) == 0 && wholeAt(arguments, 4) == 0 && result.score == 0;
	if (was_left)
		return {};
	const LevelTerms* terms = levelTerms(result.level);
	if (!terms || !player.levels.contains(result.level))
		return {ERROR_INDEX};
	bookLevelResult(booksOf(player), *terms, result);
	return {};
}

// The gate's level, how it opens, friends to ask, the time, the booster that it gives, the platform. There
// are no friends here who could be asked.
OperationResult unlockGate(PlayerData& player, const Arguments& arguments)
{
	const GateOpening opening{.level = wholeAt(arguments, 0),
		.key = static_cast<GateKey>(wholeAt(arguments, 1)),
		.gift = wholeAt(arguments, 4),
		.platform = wholeAt(arguments, 5),
		.time = wholeAt(arguments, 3)};
	switch (openGate(booksOf(player), opening))
	{
	case GateAnswer::opened:
		return {};
	case GateAnswer::needs_gold:
		return {NOT_ENOUGH_GOLD};
	default:
		return {ERROR_INDEX};
	}
}

constexpr KnownOperation table[] = {
	{SYS_BASIC, "PlayTimes", countTodaysLevel},
	{SYS_BASIC, "MapUnlock", unlockGate},
	{SYS_MAP, "readyGo", startLevel},
	{SYS_MAP, "upload", endLevel},
};
}

OperationTable levelOperations()
{
	return table;
}
