// What a player may fetch once a day: the sign-in, and a member's reward.
#include "core/chance.h"
#include "core/clock.h"
#include "rules/cooldown_ids.h"
#include "rules/cooldowns.h"
#include "rules/energy.h"
#include "rules/events/lucky_wheel.h"
#include "rules/events/sign_in.h"
#include "rules/protocol/message_code.h"
#include "rules/protocol/result_codes.h"
#include "rules/shop/products.h"
#include "rules/shop/purchases.h"
#include "server/answers.h"
#include "server/operations/tables.h"

namespace
{

// --- The daily sign-in.

OperationResult answerWith(const SignedDay& day)
{
	if (day.lacks_gold)
		return {NOT_ENOUGH_GOLD};
	OperationResult result{.extra = day.told()};
	const Operation sale_begins{static_cast<int>(SYS_COOLDOWN), cGetMessageCode("LimitTime"), {}};
	for (const std::int64_t package : day.sales)
		result.more.push_back(verdictOn(sale_begins, {.extra = Value::List{Value(package)}}));
	return result;
}

OperationResult signNow(PlayerData& player, const Arguments&)
{
	const std::int64_t now = wallSeconds();
	const int roll = randomUpTo(highestRoll(player.basic, now));
	return answerWith(signToday(booksOf(player), now, roll, SignedBy::server));
}

OperationResult makeUpNow(PlayerData& player, const Arguments&)
{
	return answerWith(makeUpDay(booksOf(player), wallSeconds()));
}

// Arguments: the roll, the time. A day that another device has signed meanwhile is taken back.
OperationResult signAsBooked(PlayerData& player, const Arguments& arguments)
{
	const SignedDay day =
		signToday(booksOf(player), wholeAt(arguments, 1), wholeAt(arguments, 0), SignedBy::phone);
	return {day.ordinal == 0 ? ERROR_INDEX : ERROR_NONE};
}

// Argument: the time. The game sends this also when it has found no missed day. When the server finds none,
// it tells how things stand, in case the game has booked one.
OperationResult makeUpAsBooked(PlayerData& player, const Arguments& arguments)
{
	const SignedDay day = makeUpDay(booksOf(player), wholeAt(arguments, 0));
	if (day.lacks_gold)
		return {NOT_ENOUGH_GOLD};
	return {.more = day.ordinal == 0 ? presentData(player) : Value::List()};
}

// --- Members.

OperationResult rewardVip1(PlayerData& player, const Arguments&)
{
	if (!isVIP1(player.cooldowns, wallSeconds()))
		return {ERROR_INDEX};
	if (!beginCooldown(player.cooldowns, dailyCooldown(COOL_EVENT_VIP1_REWARD_TIME, wallSeconds())))
		return {ERROR_NO_VIP_REWARD_TIME};
	const std::int64_t gold = FirstChargePackage(tier_with_vip1)->dailyGold;
	player.basic.Gold += gold;
	return {.extra = Value::Record{{"Gold", gold}}};
}

OperationResult rewardVip2(PlayerData& player, const Arguments&)
{
	if (!isVIP2(player.cooldowns, wallSeconds()))
		return {ERROR_INDEX};
	if (!beginCooldown(player.cooldowns, dailyCooldown(COOL_EVENT_VIP2_REWARD_TIME, wallSeconds())))
		return {ERROR_NO_VIP_REWARD_TIME};
	const std::vector<int> prizes = drawMembersPrizes();
	giveReward(player.basic, player.items, membersReward(prizes), wallSeconds());
	changeStamina(player.basic, members_energy, wallSeconds(), true);
	return {.extra = Value::Record{{"items", Value::List(prizes.begin(), prizes.end())}}};
}

constexpr KnownOperation table[] = {
	{SYS_BASIC, "DailyWork", signNow},
	{SYS_BASIC, "DailyWorkFix", makeUpNow},
	{SYS_BASIC, "Daily", signAsBooked},
	{SYS_BASIC, "DailyFix", makeUpAsBooked},
	{SYS_BASIC, "GetVIP1Reward", rewardVip1},
	{SYS_BASIC, "GetVIP2Reward", rewardVip2},
};
}

OperationTable everyDayOperations()
{
	return table;
}
