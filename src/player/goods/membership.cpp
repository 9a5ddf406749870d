// Who is a member, and what that gives: the part of the player's basic data that lives in cooldown records.
#include "core/clock.h"
#include "engine/settings.h"
#include "player/client.h"
#include "player/goods/basic_slots.h"
#include "player/link/requests.h"
#include "player/player.h"
#include "rules/calendar.h"
#include "rules/cooldown_ids.h"
#include "rules/shop/purchases.h"
#include "runtime/edition.h"

namespace
{
constexpr int tier_for_a_day = 3;

std::int64_t daysLeft(coolDownMgr& cooldowns, int id, std::int64_t time)
{
	const CooldownRecord* membership = cooldowns.GetHistoryCoolDownInfoByID(id, time);
	return membership && membership->EndTime != -1 ? (membership->EndTime - time) / ONE_DAY_SEC + 1 : 0;
}
}

bool basicInfo::getIsVIP1()
{
	coolDownMgr& cooldowns = player.mCooldownMgr;
	const std::int64_t now = wallSeconds();
	if (cooldowns.GetHistoryCoolDownInfoByID(COOL_EVENT_BUY_VIP1, now))
		return true;
	if (!isVIP1(cooldowns.units, now))
		return false;
	if (player.mAccMgr.unit.VipLevel < 1) // it came with a gift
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

bool basicInfo::hasVIP2Benefits() const
{
	return isVIP2(player.mCooldownMgr.units, wallSeconds());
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

std::int64_t basicInfo::getVip2LeftTime()
{
	return daysLeft(player.mCooldownMgr, COOL_EVENT_BUY_VIP2, wallSeconds());
}

std::int64_t basicInfo::getFreeVip2LeftTime(std::int64_t time)
{
	return daysLeft(player.mCooldownMgr, COOL_EVENT_FREE_VIP2, time);
}

// --- joining ---

bool basicInfo::joinForGold(bool for_ever)
{
	const std::int64_t price = for_ever ? vip2_price : vip2_month_price;
	if (getIsVIP2() || !hasGold(price))
		return false;
	addGold(-price);
	beginVIP2(player.mAccMgr.unit, player.mCooldownMgr.units, for_ever, wallSeconds());
	player.mAccMgr.UpdateToFile();
	player.mCooldownMgr.UpdateToFile();
	sendServerCache(for_ever ? "BuyVIP2" : "BuyVIP2Limit", TARGET_PLATFORM_ID, wallSeconds());
	buyVIP2Callback();
	buyVIP2Callback2();
	mainScenebuyVIP2Callback();
	return true;
}

bool basicInfo::BuyVIP2UseGold(std::function<void()> close)
{
	return !getIsVIP2() &&
		buyFromServer(*this, "BuyVIP2UseGold", {wallSeconds()}, {.close = std::move(close)});
}

// --- a member's daily reward ---

bool basicInfo::IsCanGetVIP1Reward()
{
	return !player.mCooldownMgr.GetHistoryCoolDownInfoByID(COOL_EVENT_VIP1_REWARD_TIME, wallSeconds());
}

bool basicInfo::IsCanGetVIP2Reward()
{
	return !player.mCooldownMgr.GetHistoryCoolDownInfoByID(COOL_EVENT_VIP2_REWARD_TIME, wallSeconds());
}

void basicInfo::GetVIP1Reward(std::int64_t time)
{
	askServer(*this, "GetVIP1Reward", {time});
}

void basicInfo::GetVIP2Reward(std::int64_t time)
{
	askServer(*this, "GetVIP2Reward", {time});
}

// --- gifts for a first purchase ---

bool getIsGetFirstChargeGift(std::int64_t tier)
{
	const std::int64_t now = wallSeconds();
	if (isRunning(
			g_client.player->mCooldownMgr.units, composedCooldown(COOL_EVENT_IS_GET_FIRST_CHARGE, tier), now))
		return true;
	if (tier != tier_for_a_day)
		return false;
	const std::int64_t offered = settingNumber(third_gift_offered);
	if (offered != 0)
		return now - offered > ONE_DAY_SEC || now < offered;
	setSetting(third_gift_offered, now);
	saveSettings();
	return false;
}

void basicInfo::SendGetFirstChargeGift(std::int64_t tier)
{
	const FirstChargeTier* gift = FirstChargePackage(tier);
	if (!gift)
		return;
	const std::int64_t taken = composedCooldown(COOL_EVENT_IS_GET_FIRST_CHARGE, tier);
	if (player.mCooldownMgr.AddCoolDownInfo(taken, COOLDOWN_INFI).first)
		giveReward(unit, player.mPackageMgr.units, gift->reward(), wallSeconds());
	player.booksHaveChanged();
	sendServerCache("FirstCharge", tier);
	firstChangeCallback(tier);
	firstChangeCallbackVIP();
	mainSceneFirstChargeCallback(tier);
}
