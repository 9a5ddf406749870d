// What follows a level: it is skipped, or what was achieved in it is paid.
#include "rules/define.h"
#include "rules/levels/achievements.h"
#include "rules/levels/skips.h"
#include "rules/protocol/result_codes.h"
#include "server/operations/tables.h"

namespace
{
// Argument: the time. The game also sends this for a level that was passed before: that is no refusal.
OperationResult skipLevel(PlayerData& player, const Arguments& arguments)
{
	const std::int64_t level = player.basic.MaxMap;
	const SkipAnswer answer = skipHighestLevel(booksOf(player), wholeAt(arguments, 0));
	if (answer == SkipAnswer::passed_before)
		return {};
	if (answer == SkipAnswer::none_left || level < first_skippable_level || level >= MAX_MAPID)
		return {ERROR_INDEX};
	return {};
}

// Arguments: how many, the time.
OperationResult buySkips(PlayerData& player, const Arguments& arguments)
{
	const std::int64_t count = wholeAt(arguments, 0);
	const std::optional<std::int64_t> price = priceOfSkips(count);
	if (!price)
		return {ERROR_INDEX};
	if (!payGold(player, *price))
		return {NOT_ENOUGH_GOLD};
	skipRecord(player.cooldowns, wholeAt(arguments, 1)).Flag1 += count;
	return {};
}

// Arguments: the achievement's id, the time.
OperationResult payAchievement(PlayerData& player, const Arguments& arguments)
{
	if (!claimAchievement(booksOf(player), wholeAt(arguments, 0), wholeAt(arguments, 1)))
		return {ERROR_INDEX};
	return {};
}

constexpr KnownOperation table[] = {
	{SYS_BASIC, "JumpMap", skipLevel},
	{SYS_BASIC, "BuyJumpNum", buySkips},
	{SYS_BASIC, "GetachieveAward", payAchievement},
};
}

OperationTable afterLevelOperations()
{
	return table;
}
