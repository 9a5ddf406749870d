#include "player/goods/inventory.h"

#include "board/attempt.h"
#include "board/game.h"
#include "core/clock.h"
#include "phone/analytics.h"
#include "player/client.h"
#include "player/player.h"
#include "player/progress/lucky_claims.h"
#include "rules/cooldown_ids.h"
#include "rules/events/activities.h"
#include "rules/shop/items.h"
#include "rules/shop/purchases.h"

int getItemCount(int item)
{
	return g_client.player ? static_cast<int>(g_client.player->mPackageMgr.getItemCount(item)) : 0;
}

int getLimitItemCount(int item)
{
	return g_client.player ? static_cast<int>(g_client.player->mPackageMgr.getLimitItemCount(item)) : 0;
}

int itemUseLimit(int item)
{
	const ItemInfo* info = itemInfo(item);
	return info ? static_cast<int>(info->UseNumber) : 0;
}

void sendUsePropRequest(int item, int count)
{
	if (g_client.player)
		g_client.player->mPackageMgr.UseItem(item, count);
}

packageMgr::packageMgr(PlayerAbstract& owner) : NetMultiUnit(owner, "mPackageMgr", SYS_PACKAGE)
{
	registerNotify("init", [this](const auto&) { UpdateToFile(); });
	registerNotify("buy", [this](const auto& reply) { buy_mode(reply); });
	registerNotify("getActivityGift", [](const auto&) { luckyClaimWasAnswered(); });
	for (const char* operation : {"payBuy", "use", "gift", "Supergift", "LimitTime", "buyItemInGame",
			 "useItemEnergy", "buyItemInGame_NEW", "deleteLimitItem"})
		registerNotify(operation);
}

// The server knows nothing of the copies for the level in play, so its answers leave them alone.
bool packageMgr::applyChange(Packet& packet, std::optional<ItemRecord>& old)
{
	const Records<ItemRecord> before = units;
	const bool applied = NetMultiUnit::applyChange(packet, old);
	for (const auto& [id, item] : before)
		if (item.TempCount > 0)
			units.try_emplace(id, ItemRecord{.DataId = id}).first->second.TempCount = item.TempCount;
	return applied;
}

void packageMgr::addItem(std::int64_t id, std::int64_t count)
{
	giveItem(units, {id, count}, wallSeconds());
}

void packageMgr::addItems(const std::vector<ItemCount>& gifts)
{
	for (const ItemCount& gift : gifts)
		addItem(gift.id, gift.count);
}

void packageMgr::clearTempItem()
{
	for (auto& [id, item] : units)
		item.TempCount = 0;
}

std::int64_t packageMgr::getItemCount(std::int64_t id)
{
	ItemRecord* item = getUnit(id);
	if (!item)
		return 0;
	if (dropLapsedCopy(*item, wallSeconds()))
	{
		UpdateToFile();
		sendServerCache("deleteLimitItem", id);
	}
	return item->Count + item->TempCount;
}

std::int64_t packageMgr::getTempItemCount(std::int64_t id)
{
	const ItemRecord* item = getUnit(id);
	return item ? item->TempCount : 0;
}

std::int64_t packageMgr::getLimitItemCount(std::int64_t id)
{
	getItemCount(id); // a lapsed copy is none
	const ItemRecord* item = getUnit(id);
	return item && item->LimitTime != 0;
}

void packageMgr::UseItem(std::int64_t id, std::int64_t count)
{
	const std::int64_t now = wallSeconds();
	const std::int64_t stage = PGameData.wayPoint;
	ItemRecord* item = getUnit(id);
	const bool lapsed = item && item->TempCount == 0 && dropLapsedCopy(*item, now);
	const Spent spent = item ? spendItem(*item) : Spent::nothing;
	if (spent != Spent::copy_for_level)
	{
		countForActivity(id, count);
		if (spent == Spent::copy && staminaOf(id) > 0)
			player.mBasicInfo.addStamina(staminaOf(id), now);
		sendServerCache("use", id, count, now, stage, lapsed);
		player.mBasicInfo.UpdateToFile();
		UpdateToFile();
	}
	if (item && staminaOf(id) == 0)
	{
		AnalyticsOnEvent("UseItem", {{"stage", stage}, {"itemID", id}});
		AnalyticsOnEvent("UseItemID" + std::to_string(id), {{"stage", stage}});
	}
	usePropCallback(id, count);
}

void packageMgr::countForActivity(std::int64_t id, std::int64_t count)
{
	if (PGameData.wayPoint != MIN_ACTID)
		return;
	countBoosterUse(player.mCooldownMgr.units, id, count, wallSeconds());
	player.mCooldownMgr.UpdateToFile();
}

void packageMgr::useItemEnergy()
{
	CooldownRecord* week = player.mCooldownMgr.GetCoolDownInfoByID(COOL_ITEM_USE_NUM);
	if (!week || week->Flag1 < full_charge)
		return;
	week->Flag1 = 0;
	player.mCooldownMgr.UpdateToFile();
	sendServerCache("useItemEnergy");
}
