#include "player/inventory.h"

#include "board/attempt.h"
#include "board/game.h"
#include "core/clock.h"
#include "phone/analytics.h"
#include "player/client.h"
#include "player/player.h"
#include "rules/calendar.h"
#include "rules/cooldown_ids.h"

CallbackSlot<std::int64_t, std::int64_t> usePropCallback;

namespace
{
constexpr std::int64_t one_day = 86400;
constexpr std::int64_t full_charge = 4; // boosters used for one shot of the weekday activity
constexpr std::int64_t full_stamina = 50;
constexpr std::int64_t after_midnight = 1800; // the activity's week ends on Monday at half past midnight

std::int64_t staminaOf(std::int64_t item)
{
	switch (item)
	{
	case STAMINA_ITEM_1:
		return 1;
	case STAMINA_ITEM_5:
		return 5;
	case STAMINA_ITEM_FULL:
		return full_stamina;
	default:
		return 0;
	}
}
}

int getItemCount(int item)
{
	return g_client.player ? static_cast<int>(g_client.player->mPackageMgr.getItemCount(item)) : 0;
}

int getLimitItemCount(int item)
{
	return g_client.player ? static_cast<int>(g_client.player->mPackageMgr.getLimitItemCount(item)) : 0;
}

void sendUsePropRequest(int item, int count)
{
	if (g_client.player)
		g_client.player->mPackageMgr.UseItem(item, count);
}

packageMgr::packageMgr(PlayerAbstract& owner) : NetMultiUnit(owner, "mPackageMgr", SYS_PACKAGE)
{
	registerNotify("init", [this](const auto&) { UpdateToFile(); });
	for (const char* operation : {"buy", "payBuy", "use", "gift", "Supergift", "LimitTime", "buyItemInGame",
								  "useItemEnergy", "buyItemInGame_NEW", "getActivityGift", "deleteLimitItem"})
		registerNotify(operation);
}

void packageMgr::addItem(std::int64_t id, std::int64_t count)
{
	ItemRecord& item = units.try_emplace(id, ItemRecord{.DataId = id}).first->second;
	item.Count += count;
	item.LimitTime = 0; // a copy for 24 hours becomes one for good
}

void packageMgr::addTempItem(std::int64_t temp_id, std::int64_t count)
{
	const std::int64_t id = temp_id - one_level_copy;
	units.try_emplace(id, ItemRecord{.DataId = id}).first->second.TempCount += count;
}

void packageMgr::addLimitItem(std::int64_t limit_id, std::int64_t count)
{
	const std::int64_t id = limit_id - one_day_copy;
	ItemRecord& item = units.try_emplace(id, ItemRecord{.DataId = id}).first->second;
	item.Count += count;
	item.LimitTime = wallSeconds() + one_day;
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
	if (item->LimitTime != 0 && wallSeconds() > item->LimitTime)
		deleteLimitItem(*item);
	return item->Count + item->TempCount;
}

std::int64_t packageMgr::getTempItemCount(std::int64_t id)
{
	const ItemRecord* item = getUnit(id);
	return item ? item->TempCount : 0;
}

std::int64_t packageMgr::getLimitItemCount(std::int64_t id)
{
	const ItemRecord* item = getUnit(id);
	return item && item->LimitTime != 0;
}

void packageMgr::deleteLimitItem(ItemRecord& item)
{
	item.LimitTime = 0;
	--item.Count;
	UpdateToFile();
	sendServerCache("deleteLimitItem", item.DataId);
}

void packageMgr::UseItem(std::int64_t id, std::int64_t count)
{
	if (getTempItemCount(id) > 0)
	{
		clientUseItemCount(id);
	}
	else
	{
		countForActivity(id, count);
		const bool lapsed = clientUseItemCount(id);
		sendServerCache("use", id, count, wallSeconds(), PGameData.wayPoint, lapsed);
		player.mBasicInfo.UpdateToFile();
		UpdateToFile();
	}
	usePropCallback(id, count);
}

bool packageMgr::clientUseItemCount(std::int64_t id)
{
	ItemRecord* item = getUnit(id);
	if (!item)
		return false;
	const std::int64_t stamina = staminaOf(id);
	bool lapsed = false;
	if (item->TempCount > 0)
	{
		--item->TempCount;
	}
	else if (item->Count > 0)
	{
		lapsed = item->LimitTime != 0 && wallSeconds() > item->LimitTime;
		item->Count -= lapsed;
		item->LimitTime = 0;
		if (item->Count > 0)
		{
			--item->Count;
			if (stamina > 0)
				player.mBasicInfo.addStamina(stamina, wallSeconds());
		}
	}
	if (stamina == 0)
	{
		AnalyticsOnEvent("UseItem", {{"stage", PGameData.wayPoint}, {"itemID", id}});
		AnalyticsOnEvent("UseItemID" + std::to_string(id), {{"stage", PGameData.wayPoint}});
	}
	return lapsed;
}

void packageMgr::countForActivity(std::int64_t id, std::int64_t count)
{
	if (PGameData.wayPoint != MIN_ACTID)
		return;
	coolDownMgr& cooldowns = player.mCooldownMgr;
	CooldownRecord* week = cooldowns.GetCoolDownInfoByID(COOL_ITEM_USE_NUM);
	if (!week)
	{
		const int weekday = weekdayOf(wallSeconds());
		const int days = weekday == SUNDAY ? 1 : 9 - weekday;
		week = cooldowns.AddCoolDownInfo(COOL_ITEM_USE_NUM, COOLDOWN_DAY, days).second;
		week->EndTime += after_midnight;
	}
	week->Flag1 += id == ENERGY_ITEM ? 2 * count : count;
	cooldowns.UpdateToFile();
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
