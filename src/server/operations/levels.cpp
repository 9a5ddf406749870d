// Levels begin and end, gates open.
#include "core/clock.h"
#include "rules/balance.h"
#include "rules/cooldown_ids.h"
#include "rules/cooldowns.h"
#include "rules/define.h"
#include "rules/events/rescue.h"
#include "rules/levels/gates.h"
#include "rules/levels/level_results.h"
#include "rules/protocol/result_codes.h"
#include "rules/shop/booster_prices.h"
#include "rules/shop/boosters.h"
#include "server/friendship.h"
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

// [chosen, price, free for a member]. The price is not believed: it only tells how many eggs were taken, and
// that the game counts on a lesson's gift.
std::array<BoosterWish, 3> wishesOf(const Value& slots)
{
	std::array<BoosterWish, 3> wishes;
	const auto is_gift = [](const Value& slot)
	{ return slot[0].boolean() && slot[1].whole() == 0 && !slot[2].boolean(); };
	for (std::size_t place = 0; place < wishes.size(); ++place)
		if (const Value& slot = slots[place]; slot[0].boolean())
			wishes[place] = {.count = std::max<std::int64_t>(slot[1].whole() / egg_price, 1),
				.as_member = slot[2].boolean(),
				.in_lesson = is_gift(slot)};
	return wishes;
}

// Arguments: the level, its three boosters, the time.
OperationResult startLevel(PlayerData& player, const Arguments& arguments)
{
	const std::int64_t level = wholeAt(arguments, 0);
	const std::int64_t time = wholeAt(arguments, 2);
	const BoosterBill bill =
		priceBoosters(player.cooldowns, level, wishesOf(arguments.size() > 1 ? arguments[1] : Value()), time);
	if (!bookLevelStart(booksOf(player), {level, bill.gold(), bill.money(), time}))
		return {ERROR_INDEX};
	useUpFreeBoosters(player.cooldowns, bill, time);
	return {};
}

// Arguments: the level, its score and stars, moves, seconds, the time. Stars are counted here again.
OperationResult endLevel(PlayerData& player, const Arguments& arguments)
{
	const BookedResult result{wholeAt(arguments, 0), wholeAt(arguments, 1), wholeAt(arguments, 5)};
	const bool was_left = wholeAt(arguments, 3) == 0 && wholeAt(arguments, 4) == 0 && result.score == 0;
	if (was_left)
		return {};
	const LevelTerms* terms = levelTerms(result.level);
	if (!terms || !player.levels.contains(result.level))
		return {ERROR_INDEX};
	const LevelOutcome outcome = bookLevelResult(booksOf(player), *terms, result);
	if (outcome.first_pass)
		openRescueChain(player.missions, result.level, result.time);
	if (outcome.stars > 0)
		passRescueDay(player.missions, result.level, result.time, outcome.stars);
	return {};
}

// Arguments: the gate's level, how it opens, friends to ask, the time,
// the booster that it gives, the platform.
OperationResult unlockGate(PlayerData& player, const Arguments& arguments, World& world)
{
	const GateOpening opening{.level = wholeAt(arguments, 0),
		.key = static_cast<GateKey>(wholeAt(arguments, 1)),
		.gift = wholeAt(arguments, 4),
		.platform = wholeAt(arguments, 5),
		.time = wholeAt(arguments, 3)};
	if (opening.key == GateKey::ask_friends)
		return {askForHelp(player, opening.level, Value(arguments)[2].list(), world)};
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

OperationResult buyRevive(PlayerData& player, const Arguments&)
{
	if (player.basic.Gold < revive_price)
		return {NOT_ENOUGH_GOLD};
	player.basic.Gold -= revive_price;
	return {};
}

// The next rung of the star rewards. The answer names it, counted from 1.
OperationResult rewardStars(PlayerData& player, const Arguments&)
{
	std::int64_t stars = 0;
	for (const auto& [level, record] : player.levels)
		if (level >= MIN_MAPID && level <= MAX_MAPID)
			stars += std::max<std::int64_t>(record.honorPve, 0);
	std::int64_t& claimed = player.basic.StarRewardCount;
	if (!canClaimStarRung(claimed, stars))
		return {ERROR_INDEX};
	giveReward(player.basic, player.items, nextStarRung(claimed)->reward, wallSeconds());
	return {.extra = Value::List{++claimed}};
}

constexpr KnownOperation table[] = {
	{SYS_BASIC, "StarsReward", rewardStars},
	{SYS_BASIC, "buyReliveTimes", buyRevive},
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
