// Items are used and bought.
#include "rules/items.h"
#include "core/clock.h"
#include "rules/calendar.h"
#include "rules/cooldown_ids.h"
#include "rules/cooldowns.h"
#include "rules/energy.h"
#include "rules/gifts.h"
#include "rules/mall.h"
#include "rules/result_codes.h"
#include "server/operations/tables.h"

#include <limits>

namespace
{
constexpr std::int64_t most_pieces = 1000; // in one purchase

// The item, how many, the time, the level in play, and whether a copy had lapsed before.
OperationResult useItem(PlayerData& player, const Arguments& arguments)
{
	const std::int64_t item = wholeAt(arguments, 0);
	const std::int64_t time = wholeAt(arguments, 2);
	const auto owned = player.items.find(item);
	if (owned == player.items.end())
		return {};
	if (arguments.size() > 4 && arguments[4].truth())
		dropLapsedCopy(owned->second, time);
	if (spendItem(owned->second) == Spent::copy && staminaOf(item) > 0 &&
		!levelsCostNothing(player.cooldowns, time))
		changeStamina(player.basic, staminaOf(item), time);
	return {};
}

OperationResult dropLapsed(PlayerData& player, const Arguments& arguments)
{
	if (const auto owned = player.items.find(wholeAt(arguments, 0)); owned != player.items.end())
		dropLapsedCopy(owned->second, std::numeric_limits<std::int64_t>::max());
	return {};
}

bool payGold(PlayerData& player, std::int64_t price)
{
	if (price < 0 || player.basic.Gold < price)
		return false;
	player.basic.Gold -= price;
	return true;
}

// The player's calendar may be a day ahead of the server's, or behind; further off it is not believed.
int playersWeekday(std::int64_t told, std::int64_t time)
{
	constexpr int week = 7;
	const int here = weekdayOf(time);
	for (const int near : {here % week + 1, (here + week - 2) % week + 1})
		if (told == near)
			return near;
	return here;
}

void sundayGift(
	PlayerData& player, std::int64_t item, std::int64_t pieces, std::int64_t time, std::int64_t weekday)
{
	if (item == ENERGY_ITEM && playersWeekday(weekday, time) == SUNDAY)
		addFreeHours(player.cooldowns, pieces, time);
}

// The item, how many, the time, the level, whether there was a discount, the weekday.
OperationResult buyInLevel(PlayerData& player, const Arguments& arguments)
{
	const std::int64_t item = wholeAt(arguments, 0);
	const std::int64_t count = wholeAt(arguments, 1);
	const std::int64_t time = wholeAt(arguments, 2);
	const bool discount = arguments.size() > 4 && arguments[4].truth();
	const InGamePrice* config = InGameItemConfig(item);
	if (!config || count < 1 || count > most_pieces || !payGold(player, config->forOne(discount) * count))
		return {NOT_ENOUGH_GOLD};
	giveItem(player.items, {item, count}, time);
	sundayGift(player, item, 1, time, wholeAt(arguments, 5));
	return {};
}

// The item, 1 for a single one or 2 for a pack, the time, the level, the weekday.
OperationResult buyPackInLevel(PlayerData& player, const Arguments& arguments)
{
	constexpr std::int64_t a_pack = 2;
	const std::int64_t item = wholeAt(arguments, 0);
	const std::int64_t time = wholeAt(arguments, 2);
	const InGamePrice* config = InGameItemConfig(item);
	if (!config)
		return {ERROR_INDEX};
	const bool pack = wholeAt(arguments, 1) == a_pack;
	const std::int64_t count = pack ? config->count : 1;
	if (!payGold(player, pack ? config->DiscountPrice * count : config->price))
		return {NOT_ENOUGH_GOLD};
	giveItem(player.items, {item, count}, time);
	sundayGift(player, item, count, time, wholeAt(arguments, 4));
	return {};
}

// The pack, how many, the time, the platform that it was bought on.
OperationResult buyGift(PlayerData& player, const Arguments& arguments)
{
	const std::int64_t gift = wholeAt(arguments, 0);
	const std::int64_t time = wholeAt(arguments, 2);
	const std::int64_t bought = composedCooldown(COOL_EVENT_ITEM_NUM_USE, gift);
	const GiftPack* pack = GiftPackage(gift);
	if (!pack || isRunning(player.cooldowns, bought, time))
		return {ERROR_INDEX};
	if (!payGold(player, giftPrice(*pack, static_cast<int>(wholeAt(arguments, 3)))))
		return {NOT_ENOUGH_GOLD};
	addCooldown(
		player, newCooldown(bought, pack->days > 0 ? COOLDOWN_DAY : COOLDOWN_INFI, pack->days, 0, time));
	giveGift(player.basic, player.items, *pack, time);
	return {};
}

// The shop: its row, how many purchases, whether single pieces, the time. The server alone decides these.
OperationResult buyInShop(PlayerData& player, const Arguments& arguments)
{
	const MallRow* row = mallRow(wholeAt(arguments, 0));
	const std::int64_t count = wholeAt(arguments, 1);
	const bool single = arguments.size() > 2 && arguments[2].truth();
	const std::int64_t time = wallSeconds();
	if (!row || count < 1 || count > most_pieces)
		return {ERROR_INDEX};
	const std::int64_t limit = composedCooldown(COOL_EVENT_ITEM_LIMIT, row->ID);
	const bool has_limit = row->LimitPrice != -1;
	const std::int64_t bought =
		isRunning(player.cooldowns, limit, time) ? player.cooldowns.at(limit).Flag1 : 0;
	const std::optional<std::int64_t> price =
		single ? priceOfOnePiece(*row) * count : mallPrice(*row, count, bought);
	std::int64_t& purse = row->MoneyType == MALL_TYPE_GOLD ? player.basic.Gold : player.basic.Money;
	if (!price || *price < 0 || purse < *price)
		return {NOT_ENOUGH_GOLD};
	purse -= *price;
	for (const ItemCount& goods : mallGoods(*row, count, single))
		giveItem(player.items, goods, time);
	if (has_limit && !single)
	{
		CooldownRecord record = newCooldown(limit, COOLDOWN_DAY, 1, 0, time);
		record.Flag1 = bought + count;
		addCooldown(player, record);
	}
	return {0, Value::Record{{"itemId", row->ItemId}, {"count", count}, {"cost", *price}}};
}

constexpr KnownOperation table[] = {
	{SYS_PACKAGE, "use", useItem},
	{SYS_PACKAGE, "deleteLimitItem", dropLapsed},
	{SYS_PACKAGE, "buyItemInGame", buyInLevel},
	{SYS_PACKAGE, "buyItemInGame_NEW", buyPackInLevel},
	{SYS_PACKAGE, "gift", buyGift},
	{SYS_PACKAGE, "buy", buyInShop},
};
}

OperationTable itemOperations()
{
	return table;
}
