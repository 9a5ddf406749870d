// What gold buys that is no item: a membership, and energy.
#include "core/clock.h"
#include "rules/cooldown_ids.h"
#include "rules/cooldowns.h"
#include "rules/energy.h"
#include "rules/protocol/result_codes.h"
#include "rules/shop/purchases.h"
#include "server/operations/tables.h"

namespace
{
OperationResult join(PlayerData& player, bool for_ever, std::int64_t time)
{
	if (isRunning(player.cooldowns, COOL_EVENT_BUY_VIP2, time))
		return {ERROR_INDEX};
	if (!payGold(player, for_ever ? vip2_price : vip2_month_price))
		return {NOT_ENOUGH_GOLD};
	beginVIP2(player.account, player.cooldowns, for_ever, time);
	return {};
}

// Arguments: the platform, the time.
template <bool for_ever>
OperationResult joinAsBooked(PlayerData& player, const Arguments& arguments)
{
	return join(player, for_ever, wholeAt(arguments, 1));
}

OperationResult joinNow(PlayerData& player, const Arguments&)
{
	return join(player, true, wallSeconds());
}

// Arguments: the time, the platform. It may come late, when another device has filled the bar: then it is
// taken back, and so is its price.
OperationResult refill(PlayerData& player, const Arguments& arguments)
{
	const std::int64_t time = wholeAt(arguments, 0);
	if (!hasRoomForEnergy(player, time))
		return {ERROR_INDEX};
	if (!payGold(player, refillPrice(static_cast<int>(wholeAt(arguments, 1)))))
		return {NOT_ENOUGH_GOLD};
	changeStamina(player.basic, maxStamina(player.basic), time);
	return {};
}

constexpr KnownOperation table[] = {
	{SYS_BASIC, "BuyVIP2", joinAsBooked<true>},
	{SYS_BASIC, "BuyVIP2Limit", joinAsBooked<false>},
	{SYS_BASIC, "BuyVIP2UseGold", joinNow},
	{SYS_BASIC, "BuyStamina", refill},
};
}

OperationTable membershipOperations()
{
	return table;
}

bool hasRoomForEnergy(const PlayerData& player, std::int64_t time)
{
	return !levelsCostNothing(player.cooldowns, time) &&
		energyOf(player.basic, time).stamina < maxStamina(player.basic);
}
