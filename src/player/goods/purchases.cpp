// Buying things: the part of the inventory that takes gold. What the shops sell is the server's to decide;
// the rest is booked at once and told to the server by way of the queue.
#include "board/attempt.h"
#include "core/clock.h"
#include "phone/analytics.h"
#include "player/client.h"
#include "player/link/link.h"
#include "player/link/requests.h"
#include "player/player.h"
#include "player/progress/lucky_claims.h"
#include "rules/calendar.h"
#include "rules/cooldown_ids.h"
#include "rules/shop/gifts.h"
#include "rules/shop/mall.h"
#include "runtime/edition.h"

#include <algorithm>

namespace
{
int weekdayNow()
{
	return weekdayOf(wallSeconds());
}

void reportPurchase(std::int64_t item, std::int64_t count, std::int64_t price)
{
	analyticsPurchase(item, count, static_cast<double>(price));
	AnalyticsOnEvent("InGameBuyItemID" + std::to_string(item), {{"stage", PGameData.wayPoint}});
}
}

// --- in the shops ---

void packageMgr::BuyGoods(std::int64_t mall_row, std::int64_t count, bool single, std::function<void()> close)
{
	const auto owned = [mall_row, single]
	{
		std::int64_t pieces = 0;
		if (const MallRow* row = mallRow(mall_row))
			for (const ItemCount& goods : mallGoods(*row, 1, single))
				if (const ItemRecord* record = g_client.player->mPackageMgr.getUnit(goods.id))
					pieces += record->Count + record->LimitTime; // a copy that lapses is renewed
		return pieces;
	};
	buyFromServer(
		*this, "buy", {mall_row, count, single, wallSeconds(), weekdayNow()}, {std::move(close), owned});
}

void packageMgr::buy_mode(const Reply<ItemRecord>& reply)
{
	player.booksHaveChanged();
	const std::int64_t item = reply.extra["itemId"].whole();
	const std::int64_t count = reply.extra["count"].whole();
	const bool bought = reply.error == 0;
	buyPropCallback(bought, item);
	buyPropCallback2();
	if (!bought)
		showRefusal(reply.error);
	if (!bought || item == 0)
		return; // what follows celebrates
	buyPropCallback3(item);
	buyItemInGameCallback(item);
	if (count > 0)
		analyticsPurchase(item, count, reply.extra["cost"].number() / static_cast<double>(count));
}

void packageMgr::buyClientPay_mode(std::int64_t mall_row, std::int64_t count, std::int64_t discount)
{
	const MallRow* row = mallRow(mall_row);
	if (!row)
		return;
	addItem(row->ItemId, count);
	UpdateToFile();
	if (discount != 0)
		player.mCooldownMgr.AddCoolDownInfo(
			composedCooldown(COOL_ITEM_BUY_DISCHARGE, discount), COOLDOWN_INFI);
	sundayGift(row->ItemId);
	sendServerCache(
		"payBuy", mall_row, count, wallSeconds(), discount != 0 ? Value(discount) : Value(""), weekdayNow());
	answerHasCome();
	buyPropCallback(true, row->ItemId);
	buyPropCallback2();
}

void packageMgr::BuyLimitTimeGoods(std::int64_t package)
{
	const std::int64_t sale = composedCooldown(COOL_EVENT_ITEM_TIME_SALE, getIDWithDataId(package));
	if (!player.mCooldownMgr.GetCoolDownInfoByID(sale))
		return;
	addItems(PackageConfig(package));
	UpdateToFile();
	player.mCooldownMgr.EndCoolDownByID(sale);
	sendServerCache("LimitTime", package, sale);
	buyPropCallback(true, package);
	buyPropCallback3(package);
}

// --- during a level ---

// On Sundays power magic brings an hour in which levels cost no energy.
void packageMgr::sundayGift(std::int64_t item, std::int64_t pieces)
{
	const std::int64_t now = wallSeconds();
	if (item != ENERGY_ITEM || weekdayOf(now) != SUNDAY)
		return;
	addFreeHours(player.mCooldownMgr.units, pieces, now);
	player.mCooldownMgr.UpdateToFile();
}

bool packageMgr::buyItemInGame(std::int64_t item, std::int64_t count, bool discount)
{
	const InGamePrice* config = InGameItemConfig(item);
	if (!config || count < 1 || !player.mBasicInfo.addGold(-config->forOne(discount) * count))
		return false;
	addItem(item, count);
	UpdateToFile();
	sundayGift(item);
	sendServerCache("buyItemInGame", item, count, wallSeconds(), PGameData.wayPoint,
		discount ? Value(true) : Value(""), weekdayNow());
	buyItemInGameCallback(item);
	buyItemInGameCallback1(item);
	buyItemInGameWhenGameEndCallback(item);
	reportPurchase(item, count, config->price);
	return true;
}

bool packageMgr::buyItemInGame_NEW(std::int64_t item, bool pack)
{
	const InGamePrice* config = InGameItemConfig(item);
	if (!config)
		return false;
	const Bought bought = config->purchase(pack);
	if (!player.mBasicInfo.addGold(-bought.gold))
		return false;
	addItem(item, bought.pieces);
	UpdateToFile();
	sundayGift(item, bought.pieces);
	sendServerCache("buyItemInGame_NEW", item, pack ? 2 : 1, wallSeconds(), PGameData.wayPoint, weekdayNow());
	buyItemInGame_NEWCallback(item);
	reportPurchase(item, bought.pieces, bought.gold);
	return true;
}

// --- gifts ---

bool packageMgr::isGiftBought(std::int64_t gift)
{
	return player.mCooldownMgr.GetCoolDownInfoByID(composedCooldown(COOL_EVENT_ITEM_NUM_USE, gift));
}

bool packageMgr::buygift(std::int64_t gift, std::int64_t count)
{
	return takeGift(gift, count, bookedPlatform());
}

bool packageMgr::buyGiftForGold(std::int64_t gift)
{
	return takeGift(gift, 1, PLATFORM_IOS);
}

bool packageMgr::takeGift(std::int64_t gift, std::int64_t count, int platform)
{
	const GiftPack* pack = GiftPackage(gift);
	if (!pack || isGiftBought(gift) || !player.mBasicInfo.addGold(-giftPrice(*pack, platform)))
		return false;
	const std::int64_t now = wallSeconds();
	player.mCooldownMgr.AddCoolDownInfo(composedCooldown(COOL_EVENT_ITEM_NUM_USE, gift),
		pack->days > 0 ? COOLDOWN_DAY : COOLDOWN_INFI, pack->days);
	sendServerCache("gift", gift, count, now, platform);
	giveGift(player.mBasicInfo.unit, units, *pack, now);
	player.booksHaveChanged();
	for (const auto* slot :
		{&useGiftCallback, &useGiftCallback1, &useGiftCallbackInGame, &useGiftCallbackInGui27})
		(*slot)(gift, count);
	return true;
}

void packageMgr::buySupergift(std::int64_t item, std::int64_t count)
{
	sendServerCache("Supergift", item, count, wallSeconds());
	addItems(GameSuperPackage(item));
	UpdateToFile();
	SuperGiftCallback(item, count);
	SuperGiftCallback1(item, count);
}

void packageMgr::getActivityGift(const Reward& prize, std::int64_t number)
{
	const std::int64_t now = wallSeconds();
	giveReward(player.mBasicInfo.unit, units, prize, now);
	coolDownMgr& cooldowns = player.mCooldownMgr;
	if (!cooldowns.GetCoolDownInfoByID(COOL_EVENT_ACTIVITY_GIFT))
		cooldowns.AddCoolDownInfo(COOL_EVENT_ACTIVITY_GIFT, COOLDOWN_DAY, 1, now);
	CooldownRecord& last_claim =
		*cooldowns.AddCoolDownInfo(COOL_EVENT_ACTIVITY_GIFT_LASTDAY, COOLDOWN_INFI).second;
	last_claim.Flag1 = number;
	last_claim.OccurTime = now; // tells a server that has lost its file which claim it has paid
	player.booksHaveChanged();
	sendLuckyClaim(number, now);
}

// --- what shops and bag show ---

std::int64_t packageMgr::getRemainLimitCount(std::int64_t item)
{
	const MallRow* row = mallRow(getIDWithDataId(item));
	if (!row)
		return no_limit;
	const CooldownRecord* purchases =
		player.mCooldownMgr.GetCoolDownInfoByID(composedCooldown(COOL_EVENT_ITEM_LIMIT, row->ID));
	return purchasesLeft(*row, purchases ? purchases->Flag1 : 0);
}

std::int64_t packageMgr::getRemainLimitTime(std::int64_t item)
{
	const CooldownRecord* sale = player.mCooldownMgr.GetCoolDownInfoByID(
		composedCooldown(COOL_EVENT_ITEM_TIME_SALE, getIDWithDataId(item)));
	return sale ? sale->EndTime - wallSeconds() : -1;
}

std::optional<packageMgr::BagItem> packageMgr::getCommonPackageDataWithID(std::int64_t item)
{
	getItemCount(item); // a lapsed copy is none
	const ItemRecord* record = getUnit(item);
	const ItemInfo* info = itemInfo(item);
	if (!record || !info)
		return {};
	return BagItem{item, record->Count, info, mallRow(getIDWithDataId(item))};
}

std::vector<packageMgr::BagItem> packageMgr::getAllPackageData()
{
	std::vector<BagItem> bag;
	for (const auto& [id, record] : units)
		if (const auto item = getCommonPackageDataWithID(id); item && item->Count > 0)
			bag.push_back(*item);
	return bag;
}

namespace
{
template <class Test>
std::vector<const MallRow*> rowsThat(Test test)
{
	std::vector<const MallRow*> rows;
	for (const MallRow& row : MallConfig())
		if (itemInfo(row.ItemId) && test(row))
			rows.push_back(&row);
	return rows;
}
}

std::vector<const MallRow*> packageMgr::getAllBillingData()
{
	auto rows = rowsThat([](const MallRow& row) { return row.Pos != -1; });
	std::sort(rows.begin(), rows.end(), [](const MallRow* a, const MallRow* b) { return a->Pos < b->Pos; });
	return rows;
}

std::vector<const MallRow*> packageMgr::getAllBillingPackageData()
{
	return rowsThat([](const MallRow& row) { return isPackageWithDataId(row.ItemId); });
}

std::vector<const MallRow*> packageMgr::getAllBillingLimitTimeDiscountPackageData()
{
	return rowsThat([this](const MallRow& row)
		{ return isLimitTimeDiscountWithDataId(row.ItemId) && getRemainLimitTime(row.ItemId) > 0; });
}
