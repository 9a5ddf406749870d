// How items come to the player for gold, for money or as a gift. What costs gold here is refused before
// anything changes when there is too little.
#include "player/purchases.h"

#include "board/attempt.h"
#include "core/clock.h"
#include "phone/analytics.h"
#include "phone/phone.h"
#include "player/client.h"
#include "player/link.h"
#include "player/player.h"
#include "rules/calendar.h"
#include "rules/cooldown_ids.h"
#include "runtime/edition.h"

#include <algorithm>

CallbackSlot<int, int, std::int64_t> buyPropCallback;
CallbackSlot<> buyPropCallback2;
CallbackSlot<std::int64_t> buyPropCallback3;
CallbackSlot<std::int64_t, std::int64_t> useGiftCallback;
CallbackSlot<std::int64_t, std::int64_t> useGiftCallback1;
CallbackSlot<std::int64_t, std::int64_t> useGiftCallbackInGame;
CallbackSlot<std::int64_t, std::int64_t> useGiftCallbackInGui27;
CallbackSlot<std::int64_t, std::int64_t> SuperGiftCallback;
CallbackSlot<std::int64_t, std::int64_t> SuperGiftCallback1;
CallbackSlot<std::int64_t> buyItemInGameCallback;
CallbackSlot<std::int64_t> buyItemInGameCallback1;
CallbackSlot<std::int64_t> buyItemInGameWhenGameEndCallback;
CallbackSlot<std::int64_t> buyItemInGame_NEWCallback;

namespace
{
constexpr std::int64_t STAMINA_BUY_INFINITE_TIME = 3600; // seconds without a price in energy, for each item
constexpr std::int64_t longest_by_sunday_items = 21600;

constexpr std::int64_t gift_price = 250;
constexpr std::int64_t super_gift_price = 108;
constexpr std::int64_t gift_coins = 28888;
constexpr std::int64_t vip_gift_coins = 88888;
constexpr std::int64_t vip_gift_stamina = 50;
constexpr std::int64_t newbie_gift_gold = 30;
constexpr int power_gift_days = 7;

void addItems(packageMgr& inventory, const ItemCounts& items)
{
	for (const auto& [item, count] : items)
		inventory.addItem(item, count);
	inventory.UpdateToFile();
}

// The Play Store's edition is treated like the other platform.
int billingPlatform()
{
	return GetChannel() == Channel_PlayStore ? PLATFORM_IOS : TARGET_PLATFORM_ID;
}

std::int64_t priceOfGift(std::int64_t gift)
{
	if (gift == GIFT_SUPER)
		return super_gift_price;
	const bool for_gold = gift == GIFT_POWER || gift == GIFT_VIP;
	return for_gold && billingPlatform() == PLATFORM_IOS ? gift_price : 0; // elsewhere it was paid already
}

std::vector<Offer> offersWhere(bool (*wanted)(const MallRow&))
{
	std::vector<Offer> offers;
	for (const MallRow& row : MallConfig())
		if (const ItemInfo* item = itemInfo(row.ItemId); item && wanted(row))
			offers.push_back({&row, item});
	return offers;
}
}

// On a Sunday the great magic also makes levels free of energy for an hour.
void packageMgr::sundayRule(std::int64_t item, std::int64_t count)
{
	const std::int64_t now = wallSeconds();
	if (item != ENERGY_ITEM || weekdayOf(now) != SUNDAY)
		return;
	coolDownMgr& cooldowns = player.mCooldownMgr;
	const std::int64_t length = STAMINA_BUY_INFINITE_TIME * count;
	if (CooldownRecord* running = cooldowns.GetCoolDownInfoByID(COOL_EVENT_STAMINA_BUY_INFINITE))
		running->EndTime = std::min(running->EndTime + length, now + longest_by_sunday_items);
	else
		cooldowns.AddCoolDownInfo(COOL_EVENT_STAMINA_BUY_INFINITE, COOLDOWN_SEC, length);
	cooldowns.UpdateToFile();
}

void packageMgr::BuyGoods(std::int64_t mall_row, std::int64_t count, bool single)
{
	waitForAnswer();
	const std::int64_t now = wallSeconds();
	sendServer("buy", mall_row, count, single, now, weekdayOf(now));
}

void packageMgr::buy_mode(const Reply<ItemRecord>& reply)
{
	player.mBasicInfo.UpdateToFile();
	player.mCooldownMgr.UpdateToFile();
	UpdateToFile();
	const std::int64_t item = reply.extra["itemId"].whole();
	buyPropCallback(1, 1, item);
	buyPropCallback2();
	if (item == 0)
		return;
	buyPropCallback3(item);
	buyItemInGameCallback(item);
	const std::int64_t count = reply.extra["count"].whole();
	if (reply.error == 0 && count > 0)
		AnalyticsOnEvent("onPurchase", {{"item", item}, {"count", count}, {"cost", reply.extra["cost"]}});
}

void packageMgr::buyClientPay_mode(std::int64_t mall_row, std::int64_t count, std::optional<int> discount)
{
	const MallRow* row = mallRow(mall_row);
	if (!row)
		return;
	addItem(row->ItemId, count);
	UpdateToFile();
	if (discount)
		player.mCooldownMgr.AddCoolDownInfo(composedCooldown(COOL_ITEM_BUY_DISCHARGE, *discount),
											COOLDOWN_INFI);
	sundayRule(row->ItemId, 1);
	const std::int64_t now = wallSeconds();
	sendServerCache("payBuy", mall_row, count, now, discount ? Value(*discount) : Value(""), weekdayOf(now));
	answerHasCome();
	buyPropCallback(1, 1, row->ItemId);
	buyPropCallback2();
}

bool packageMgr::buyItemInGame(std::int64_t item, std::int64_t count, bool discount)
{
	const InLevelPrice* price = InGameItemConfig(item);
	if (!price || count < 1 || !payGold((discount ? price->sale : price->price) * count))
		return false;
	addItems(*this, {{item, count}});
	sundayRule(item, 1);
	const std::int64_t now = wallSeconds();
	sendServerCache("buyItemInGame", item, count, now, PGameData.wayPoint, discount ? Value(true) : Value(""),
					weekdayOf(now));
	buyItemInGameCallback(item);
	buyItemInGameCallback1(item);
	buyItemInGameWhenGameEndCallback(item);
	AnalyticsOnEvent("InGameBuyItemID" + std::to_string(item), {{"stage", PGameData.wayPoint}});
	return true;
}

bool packageMgr::buyItemInGame_NEW(std::int64_t item, int mode)
{
	constexpr int one_piece = 1;
	const InLevelPrice* price = InGameItemConfig(item);
	if (!price)
		return false;
	const std::int64_t count = mode == one_piece ? 1 : price->count;
	if (!payGold(mode == one_piece ? price->price : price->inPack * count))
		return false;
	addItems(*this, {{item, count}});
	sundayRule(item, count);
	const std::int64_t now = wallSeconds();
	sendServerCache("buyItemInGame_NEW", item, mode, now, PGameData.wayPoint, weekdayOf(now));
	buyItemInGame_NEWCallback(item);
	AnalyticsOnEvent("InGameBuyItemID" + std::to_string(item), {{"stage", PGameData.wayPoint}});
	return true;
}

bool packageMgr::payGold(std::int64_t price)
{
	return player.mBasicInfo.hasGold(price) && player.mBasicInfo.addGold(-price);
}

bool packageMgr::buygift(std::int64_t gift, std::int64_t count)
{
	const std::int64_t bought = composedCooldown(COOL_EVENT_ITEM_NUM_USE, gift);
	if (player.mCooldownMgr.GetCoolDownInfoByID(bought) || !payGold(priceOfGift(gift)))
		return false;
	player.mCooldownMgr.AddCoolDownInfo(bought, gift == GIFT_POWER ? COOLDOWN_DAY : COOLDOWN_INFI,
										power_gift_days);
	sendServerCache("gift", gift, count, wallSeconds(), billingPlatform());
	addItems(*this, GiftPackage(gift));

	basicInfo& basic = player.mBasicInfo;
	if (gift == GIFT_VIP)
	{
		basic.unit.MaxStamina = vip_gift_stamina;
		basic.unit.Stamina = vip_gift_stamina;
		basic.addMoney(vip_gift_coins);
	}
	if (gift == GIFT_SUPER || gift == GIFT_NEWBIE)
		basic.addMoney(gift_coins);
	if (gift == GIFT_NEWBIE)
		basic.addGold(newbie_gift_gold);
	basic.UpdateToFile();
	for (const auto* slot :
		 {&useGiftCallback, &useGiftCallback1, &useGiftCallbackInGame, &useGiftCallbackInGui27})
		(*slot)(gift, count);
	return true;
}

void packageMgr::buySupergift(std::int64_t item, std::int64_t count)
{
	sendServerCache("Supergift", item, count, wallSeconds());
	addItems(*this, GameSuperPackage(item));
	player.mBasicInfo.UpdateToFile();
	SuperGiftCallback(item, count);
	SuperGiftCallback1(item, count);
}

void packageMgr::BuyLimitTimeGoods(std::int64_t pack)
{
	const std::int64_t sale = composedCooldown(COOL_EVENT_ITEM_TIME_SALE, getIDWithDataId(pack));
	if (!player.mCooldownMgr.GetCoolDownInfoByID(sale))
		return;
	addItems(*this, PackageConfig(pack));
	player.mCooldownMgr.EndCoolDownByID(sale);
	sendServerCache("LimitTime", pack, sale);
	buyPropCallback(1, 1, pack);
	buyPropCallback3(pack);
}

void packageMgr::getActivityGift(const ActivityPrize& prize, int number)
{
	constexpr int for_good = 3; // this prize's item does not lapse after a day
	if (prize.gold > 0)
		player.mBasicInfo.addGold(prize.gold);
	if (prize.item != 0)
	{
		number == for_good ? addItem(prize.item, prize.count) : addLimitItem(prize.item, prize.count);
		UpdateToFile();
	}
	coolDownMgr& cooldowns = player.mCooldownMgr;
	if (!cooldowns.GetCoolDownInfoByID(COOL_EVENT_ACTIVITY_GIFT))
		cooldowns.AddCoolDownInfo(COOL_EVENT_ACTIVITY_GIFT, COOLDOWN_DAY, 1);
	cooldowns.AddCoolDownInfo(COOL_EVENT_ACTIVITY_GIFT_LASTDAY, COOLDOWN_INFI).second->Flag1 = number;
	cooldowns.UpdateToFile();
	Value::Record sent = {{"gold", prize.gold}};
	if (prize.item != 0)
		sent.emplace("items", Value::List{prize.item, prize.count, prize.label});
	sendServer("getActivityGift", sent, number, wallSeconds());
}

std::int64_t getRemainLimitCount(std::int64_t item)
{
	const MallRow* row = mallRow(getIDWithDataId(item));
	if (!row)
		return -1;
	PlayerAbstract& player = *g_client.player;
	player.mPackageMgr.getItemCount(item); // a copy whose day is over goes now
	if (!player.mPackageMgr.getUnit(item) && !isPackageWithDataId(item))
		return row->LimitTime;
	if (row->LimitPrice == -1)
		return -1;
	const CooldownRecord* bought =
		player.mCooldownMgr.GetCoolDownInfoByID(composedCooldown(COOL_EVENT_ITEM_LIMIT, row->ID));
	if (!bought)
		return row->LimitTime;
	if (bought->Flag1 >= row->LimitTime)
		return row->IsLimitBuyCount ? -2 : 0;
	return row->LimitTime - bought->Flag1;
}

std::int64_t getRemainLimitTime(std::int64_t item)
{
	const std::int64_t row = getIDWithDataId(item);
	const CooldownRecord* sale =
		g_client.player->mCooldownMgr.GetCoolDownInfoByID(composedCooldown(COOL_EVENT_ITEM_TIME_SALE, row));
	return row != 0 && sale ? sale->EndTime - wallSeconds() : -1;
}

std::vector<Offer> getAllBillingData()
{
	return offersWhere([](const MallRow& row) { return row.Pos != -1; });
}

std::vector<Offer> getAllBillingPackageData()
{
	return offersWhere([](const MallRow& row) { return isPackageWithDataId(row.ItemId); });
}

std::vector<Offer> getAllBillingLimitTimeDiscountPackageData()
{
	return offersWhere(
		[](const MallRow& row)
		{ return isLimitTimeDiscountWithDataId(row.ItemId) && getRemainLimitTime(row.ItemId) > 0; });
}
