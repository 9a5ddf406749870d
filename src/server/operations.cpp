#include "server/operations.h"

#include "core/clock.h"
#include "rules/calendar.h"
#include "rules/cooldown_ids.h"
#include "rules/cooldowns.h"
#include "rules/energy.h"
#include "rules/gates.h"
#include "rules/gifts.h"
#include "rules/items.h"
#include "rules/level_results.h"
#include "rules/mall.h"
#include "rules/message_code.h"
#include "rules/names.h"
#include "rules/result_codes.h"
#include "rules/rewards.h"

#include <limits>

namespace
{
using Arguments = Value::List;

constexpr std::size_t longest_name = 32; // bytes
constexpr std::int64_t last_face = 6;
constexpr std::int64_t most_pieces = 1000; // in one purchase

std::int64_t wholeAt(const Arguments& arguments, std::size_t place)
{
	return place < arguments.size() ? arguments[place].whole() : 0;
}

OperationResult setName(PlayerData& player, const Arguments& arguments)
{
	const std::string name = arguments.empty() ? "" : arguments[0].text();
	if (name.empty() || name.size() > longest_name || checkUtfBytes(name))
		return {ERROR_INDEX};
	player.profile.playerName = name;
	return {};
}

OperationResult setFace(PlayerData& player, const Arguments& arguments)
{
	const std::int64_t face = wholeAt(arguments, 0);
	if (face < 1 || face > last_face)
		return {ERROR_INDEX};
	player.profile.faceImage = face;
	return {};
}

OperationResult registerTime(PlayerData& player, const Arguments& arguments)
{
	if (player.basic.PlayerFlag & PF_ClientInfo)
		return {};
	player.account.RegistTime = wholeAt(arguments, 0);
	player.basic.PlayerFlag |= PF_ClientInfo;
	return {};
}

OperationResult noteOnly(PlayerData&, const Arguments&)
{
	return {};
}

// One more level, at this time, for the mission of the day.
OperationResult countTodaysLevel(PlayerData& player, const Arguments& arguments)
{
	if (isRunning(player.cooldowns, COOL_EVENT_DAY_MISSION, wholeAt(arguments, 0)))
		++player.cooldowns.at(COOL_EVENT_DAY_MISSION).Flag3;
	return {};
}

PlayerBooks booksOf(PlayerData& player)
{
	return {player.basic, player.levels, player.items, player.cooldowns};
}

void addCooldown(PlayerData& player, CooldownRecord record)
{
	player.cooldowns.insert_or_assign(record.ID, record);
}

// --- levels: the level, boosters as [chosen, price, free], the time ---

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

// --- items ---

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

void sundayGift(PlayerData& player, std::int64_t item, std::int64_t pieces, std::int64_t time)
{
	if (item == ENERGY_ITEM && weekdayOf(time) == SUNDAY)
		addFreeHours(player.cooldowns, pieces, time);
}

// The item, how many, the time, the level, and whether there was a discount.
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
	sundayGift(player, item, 1, time);
	return {};
}

// The item, 1 for a single one or 2 for a pack, the time.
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
	sundayGift(player, item, count, time);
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

OperationResult rewardRating(PlayerData& player, const Arguments& arguments)
{
	constexpr std::int64_t rating_gold = 10;
	const std::int64_t version = wholeAt(arguments, 0);
	const auto known = player.cooldowns.find(COOL_EVENT_APPSTORE);
	if (known != player.cooldowns.end() && known->second.Flag1 == version)
		return {ERROR_INDEX};
	CooldownRecord record = newCooldown(COOL_EVENT_APPSTORE, COOLDOWN_INFI, 0, 0, wallSeconds());
	record.Flag1 = version;
	addCooldown(player, record);
	player.basic.Gold += rating_gold;
	return {};
}

OperationResult rewardWeChat(PlayerData& player, const Arguments&)
{
	if (player.cooldowns.contains(COOL_WEXIN_AWARD))
		return {ERROR_INDEX};
	const std::int64_t now = wallSeconds();
	addCooldown(player, newCooldown(COOL_WEXIN_AWARD, COOLDOWN_INFI, 0, 0, now));
	giveReward(player.basic, player.items, wechat_welcome, now);
	return {};
}

struct Known
{
	SystemId system;
	std::string_view name;
	OperationResult (*carry_out)(PlayerData& player, const Arguments& arguments);
};

constexpr Known known_operations[] = {
	{SYS_PLAYER, "SetPlayerName", setName},
	{SYS_PLAYER, "SetFaceImage", setFace},
	{SYS_ACC, "regTime", registerTime},
	{SYS_BASIC, "UUIDChanges", noteOnly},
	{SYS_BASIC, "purchasefail", noteOnly},
	{SYS_BASIC, "PlayTimes", countTodaysLevel},
	{SYS_BASIC, "getScoreusReward", rewardRating},
	{SYS_BASIC, "WeXinAward", rewardWeChat},
	{SYS_BASIC, "MapUnlock", unlockGate},
	{SYS_MAP, "readyGo", startLevel},
	{SYS_MAP, "upload", endLevel},
	{SYS_PACKAGE, "use", useItem},
	{SYS_PACKAGE, "deleteLimitItem", dropLapsed},
	{SYS_PACKAGE, "buyItemInGame", buyInLevel},
	{SYS_PACKAGE, "buyItemInGame_NEW", buyPackInLevel},
	{SYS_PACKAGE, "gift", buyGift},
	{SYS_PACKAGE, "buy", buyInShop},
};
}

std::optional<Operation> Operation::read(const Value::List& frame)
{
	constexpr std::size_t head = 3;
	if (frame.size() < head || frame[2].whole(-1) != static_cast<std::int64_t>(frame.size() - head))
		return {};
	return Operation{frame[0].whole(), frame[1].whole(), {frame.begin() + head, frame.end()}};
}

std::optional<OperationResult> carryOut(const Operation& operation, PlayerData& player)
{
	for (const Known& known : known_operations)
	{
		if (static_cast<int>(known.system) != operation.system ||
			cGetMessageCode(known.name) != operation.code)
			continue;
		const PlayerData before = player;
		const OperationResult result = known.carry_out(player, operation.arguments);
		if (result.error != 0)
			player = before;
		return result;
	}
	return {};
}
