// Who is a member, and what that gives: the part of the player's basic data that lives in cooldown records.
#include "core/clock.h"
#include "player/player.h"
#include "rules/cooldown_ids.h"

namespace
{
constexpr int tier_with_vip1 = 2; // a first purchase that brings membership along
}

bool basicInfo::getIsVIP1()
{
	coolDownMgr& cooldowns = player.mCooldownMgr;
	const std::int64_t now = wallSeconds();
	if (cooldowns.GetHistoryCoolDownInfoByID(COOL_EVENT_BUY_VIP1, now))
		return true;
	if (!cooldowns.GetHistoryCoolDownInfoByID(
			composedCooldown(COOL_EVENT_IS_GET_FIRST_CHARGE, tier_with_vip1), now))
		return false;
	if (player.mAccMgr.unit.VipLevel < 1)
	{
		player.mAccMgr.unit.VipLevel = 1;
		player.mAccMgr.UpdateToFile();
	}
	return true;
}

bool basicInfo::getIsVIP2()
{
	return player.mCooldownMgr.GetHistoryCoolDownInfoByID(COOL_EVENT_BUY_VIP2, wallSeconds());
}

bool basicInfo::getIsFreeVIP2(std::int64_t time)
{
	return player.mCooldownMgr.GetHistoryCoolDownInfoByID(COOL_EVENT_FREE_VIP2, time);
}

bool basicInfo::getIsCanGetVIP2FreeItem(int slot, std::int64_t time)
{
	return !player.mCooldownMgr.GetHistoryCoolDownInfoByID(
		composedCooldown(COOL_EVENT_VIP2_FREE_ITEM, slot), time);
}

void basicInfo::setHaveGotVIP2FreeItem(int slot, std::int64_t time)
{
	if (getIsCanGetVIP2FreeItem(slot, time))
		player.mCooldownMgr.AddCoolDownInfo(
			composedCooldown(COOL_EVENT_VIP2_FREE_ITEM, slot), COOLDOWN_DAY, 1, time);
}
