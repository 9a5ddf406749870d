// Items are used and bought.
#include "rules/shop/items.h"
#include "core/clock.h"
#include "rules/calendar.h"
#include "rules/cooldown_ids.h"
#include "rules/cooldowns.h"
#include "rules/energy.h"
#include "rules/events/activities.h"
#include "rules/protocol/result_codes.h"
#include "rules/shop/gifts.h"
#include "rules/shop/mall.h"
#include "rules/shop/products.h"
#include "rules/shop/purchases.h"
#include "server/operations/tables.h"

#include <algorithm>
#include <limits>

namespace
{
constexpr std::int64_t most_pieces = 1000;   // in one purchase
constexpr std::int64_t row_of_more_time = 1; // of the mall
constexpr std::int64_t row_of_more_moves = 7;
constexpr std::int64_t last_discount = 3;

// Arguments: the item, how many, the time, the level in play, and whether a copy had lapsed before. Energy
// that would be wasted, since another device has filled the bar, stays in the bag.
OperationResult useItem(PlayerData& player, const Arguments& arguments)
{
	const std::int64_t item = wholeAt(arguments, 0);
	const std::int64_t time = wholeAt(arguments, 2);
	if (staminaOf(item) > 0 && !hasRoomForEnergy(player, time))
		return {ERROR_INDEX};
	if (wholeAt(arguments, 3) == weekday_level)
		countBoosterUse(
			player.cooldowns, item, std::clamp<std::int64_t>(wholeAt(arguments, 1), 0, most_pieces), time);
	const auto owned = player.items.find(item);
	if (owned == player.items.end())
		return {};
	if (arguments.size() > 4 && arguments[4].boolean())
		dropLapsedCopy(owned->second, time);
	if (spendItem(owned->second) == Spent::copy && staminaOf(item) > 0)
		changeStamina(player.basic, staminaOf(item), time);
	return {};
}

OperationResult dropLapsed(PlayerData& player, const Arguments& arguments)
{
	if (const auto owned = player.items.find(wholeAt(arguments, 0)); owned != player.items.end())
		dropLapsedCopy(owned->second, std::numeric_limits<std::int64_t>::max());
	return {};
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

// Arguments: the item, how many, the time, the level, whether there was a discount, the weekday.
OperationResult buyInLevel(PlayerData& player, const Arguments& arguments)
{
	const std::int64_t item = wholeAt(arguments, 0);
	const std::int64_t count = wholeAt(arguments, 1);
	const std::int64_t time = wholeAt(arguments, 2);
	const bool discount = arguments.size() > 4 && arguments[4].boolean();
	const InGamePrice* config = InGameItemConfig(item);
	if (!config || count < 1 || count > most_pieces || !payGold(player, config->forOne(discount) * count))
		return {NOT_ENOUGH_GOLD};
	giveItem(player.items, {item, count}, time);
	sundayGift(player, item, 1, time, wholeAt(arguments, 5));
	return {};
}

// Arguments: the item, 1 for a single one or 2 for a pack, the time, the level, the weekday.
OperationResult buyPackInLevel(PlayerData& player, const Arguments& arguments)
{
	constexpr std::int64_t a_pack = 2;
	const std::int64_t item = wholeAt(arguments, 0);
	const std::int64_t time = wholeAt(arguments, 2);
	const InGamePrice* config = InGameItemConfig(item);
	if (!config)
		return {ERROR_INDEX};
	const Bought bought = config->purchase(wholeAt(arguments, 1) == a_pack);
	if (!payGold(player, bought.gold))
		return {NOT_ENOUGH_GOLD};
	giveItem(player.items, {item, bought.pieces}, time);
	sundayGift(player, item, bought.pieces, time, wholeAt(arguments, 4));
	return {};
}

// A pack that takes no gold has cost money.
bool usePaymentForGift(PlayerData& player, std::int64_t gift)
{
	if (gift != GIFT_NEWBIE)
		return usePayment(player, PAY_TYPE_NONE, buy_index::weekly_or_vip_pack);
	const AppStoreProduct* on_ios = appStoreProduct(AppStoreGift1);
	return usePayment(player, PAY_TYPE_GOOGLE_PLAY, buy_index::smallest_pack) ||
		usePayment(player, PAY_TYPE_NONE, buy_index::newbie_pack) ||
		usePayment(player, PAY_TYPE_NONE, buy_index::smallest_pack) ||
		(on_ios && usePayment(player, PAY_TYPE_APP_STORE, on_ios->index));
}

// Arguments: the pack, how many, the time, the platform that it was bought on.
OperationResult buyGift(PlayerData& player, const Arguments& arguments)
{
	const std::int64_t gift = wholeAt(arguments, 0);
	const GiftPack* pack = GiftPackage(gift);
	if (!pack)
		return {ERROR_INDEX};
	const std::int64_t price = giftPrice(*pack, static_cast<int>(wholeAt(arguments, 3)));
	if (!payGold(player, price))
		return {NOT_ENOUGH_GOLD};
	if (price == 0 && !usePaymentForGift(player, gift))
		return {ERROR_NOT_PAID};
	return {handOutGift(player, gift, wholeAt(arguments, 2)) ? ERROR_NONE : ERROR_INDEX};
}

bool usePaymentForPiece(PlayerData& player, std::int64_t row)
{
	for (std::int64_t index = 1; SHANGPIN_INFO(index); ++index)
		if (getMallIdWithBuyIndex(index) == row && usePayment(player, PAY_TYPE_NONE, index))
			return true;
	return false;
}

// Arguments: a row of the mall, how many, the time, the tier of a discount, the weekday. More time and more
// moves are also given for a video: one piece for each that was watched.
OperationResult claimPiece(PlayerData& player, const Arguments& arguments)
{
	const MallRow* row = mallRow(wholeAt(arguments, 0));
	const std::int64_t time = wholeAt(arguments, 2);
	const std::int64_t discount = wholeAt(arguments, 3);
	if (!row || wholeAt(arguments, 1) != 1 || discount < 0 || discount > last_discount)
		return {ERROR_INDEX};
	const bool for_video = discount == 0 && (row->ID == row_of_more_time || row->ID == row_of_more_moves);
	if (!(for_video && useWatchedVideo(player)) && !usePaymentForPiece(player, row->ID))
		return {ERROR_NOT_PAID};
	giveItem(player.items, {row->ItemId, 1}, time);
	if (discount != 0)
		addCooldown(player, permanentCooldown(composedCooldown(COOL_ITEM_BUY_DISCHARGE, discount), time));
	sundayGift(player, row->ItemId, 1, time, wholeAt(arguments, 4));
	return {};
}

// Arguments: the item that it is for, how many, the time.
OperationResult claimSuperGift(PlayerData& player, const Arguments& arguments)
{
	const std::vector<ItemCount>& goods = GameSuperPackage(wholeAt(arguments, 0));
	if (goods.empty() || !usePayment(player, PAY_TYPE_NONE, buy_index::super_gift))
		return {ERROR_NOT_PAID};
	giveReward(player.basic, player.items, {.items = goods}, wholeAt(arguments, 2));
	return {};
}

// Argument: the package. A purchase for money ends its sale.
OperationResult claimSale(PlayerData& player, const Arguments& arguments)
{
	const std::int64_t package = wholeAt(arguments, 0);
	if (package != small_sale_package && package != large_sale_package)
		return {ERROR_INDEX};
	const std::int64_t sale = composedCooldown(COOL_EVENT_ITEM_TIME_SALE, getIDWithDataId(package));
	if (!isRunning(player.cooldowns, sale, wallSeconds()))
		return {ERROR_SOLD_OUT};
	if (!usePayment(player, PAY_TYPE_NONE,
			package == small_sale_package ? buy_index::small_sale : buy_index::large_sale_or_third_gift))
		return {ERROR_NOT_PAID};
	giveReward(player.basic, player.items, {.items = PackageConfig(package)}, wallSeconds());
	player.cooldowns.erase(sale);
	return {};
}

OperationResult fireCharge(PlayerData& player, const Arguments&)
{
	const auto week = player.cooldowns.find(COOL_ITEM_USE_NUM);
	if (week != player.cooldowns.end() && week->second.Flag1 >= full_charge)
		week->second.Flag1 = 0;
	return {};
}

// Arguments: the shop's row, how many purchases, whether single pieces, the time, the weekday. The server
// alone decides these purchases.
OperationResult buyInShop(PlayerData& player, const Arguments& arguments)
{
	const MallRow* row = mallRow(wholeAt(arguments, 0));
	const std::int64_t count = wholeAt(arguments, 1);
	const bool single = arguments.size() > 2 && arguments[2].boolean();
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
	const std::int64_t sale = composedCooldown(COOL_EVENT_ITEM_TIME_SALE, row->ID);
	const bool is_timed = isLimitTimeDiscountWithDataId(row->ItemId);
	const bool is_on_sale = !is_timed || isRunning(player.cooldowns, sale, time);
	if (!price || *price < 0 || !is_on_sale)
		return {ERROR_SOLD_OUT};
	if (purse < *price)
		return {row->MoneyType == MALL_TYPE_GOLD ? NOT_ENOUGH_GOLD : NOT_ENOUGH_MONEY};
	purse -= *price;
	for (const ItemCount& goods : mallGoods(*row, count, single))
		giveItem(player.items, goods, time);
	sundayGift(player, row->ItemId, count, time, wholeAt(arguments, 4));
	if (has_limit && !single)
	{
		CooldownRecord record = dailyCooldown(limit, time);
		record.Flag1 = bought + count;
		addCooldown(player, record);
		if (is_timed && record.Flag1 >= row->LimitTime) // else the store would show a price that is gone
			player.cooldowns.erase(sale);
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
	{SYS_PACKAGE, "payBuy", claimPiece},
	{SYS_PACKAGE, "Supergift", claimSuperGift},
	{SYS_PACKAGE, "LimitTime", claimSale},
	{SYS_PACKAGE, "useItemEnergy", fireCharge},
};
}

OperationTable itemOperations()
{
	return table;
}

bool handOutGift(PlayerData& player, std::int64_t gift, std::int64_t time)
{
	const std::int64_t bought = composedCooldown(COOL_EVENT_ITEM_NUM_USE, gift);
	const GiftPack* pack = GiftPackage(gift);
	if (!pack || isRunning(player.cooldowns, bought, time))
		return false;
	addCooldown(
		player, newCooldown(bought, pack->days > 0 ? COOLDOWN_DAY : COOLDOWN_INFI, pack->days, 0, time));
	giveGift(player.basic, player.items, *pack, time);
	return true;
}
