// Coins, gold and energy: the part of the player's basic data that is spent.
#include "core/clock.h"
#include "core/steps.h"
#include "phone/phone.h"
#include "player/client.h"
#include "player/goods/basic_slots.h"
#include "player/link/link.h"
#include "player/player.h"
#include "rules/cooldown_ids.h"
#include "rules/shop/booster_prices.h"
#include "runtime/player.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/sounds.h"

#include <algorithm>

namespace
{
constexpr std::int64_t silence_before_full = 5; // s; a player who is in the game needs no notice

Lifetime silence; // of the step that cancels the notice
}

bool areLevelsFree()
{
	return g_client.player && GetBasicInfo().IsInInfiniteStamina(wallSeconds()).running;
}

std::optional<PlayerEnergy> playerEnergy()
{
	if (!g_client.player || !g_client.IsInGame() || areLevelsFree())
		return {};
	const auto clock = GetBasicInfo().getStaminaAndRemainFullTimeAndNextRemainTime();
	return PlayerEnergy{static_cast<int>(clock.stamina), static_cast<int>(clock.until_next)};
}

bool basicInfo::addMoney(std::int64_t amount)
{
	if (unit.Money + amount < 0)
	{
		logwarn("not enough money ...", unit.Money, amount);
		return false;
	}
	unit.Money += amount;
	UpdateToFile();
	return true;
}

bool basicInfo::buyReliveTimes()
{
	if (!hasGold(revive_price))
		return false;
	addGold(-revive_price);
	sendServerCache("buyReliveTimes");
	buyReliveTimesCallback();
	return true;
}

bool basicInfo::addGold(std::int64_t amount)
{
	if (unit.Gold + amount < 0)
	{
		logwarn("not enough gold ...", unit.Gold, amount);
		return false;
	}
	unit.Gold += amount;
	UpdateToFile();
	return true;
}

basicInfo::UnlimitedStamina basicInfo::IsInInfiniteStamina(std::int64_t time)
{
	for (const int id : {COOL_EVENT_INFINITE_STAMINA, COOL_EVENT_STAMINA_BUY_INFINITE})
		if (const CooldownRecord* period = player.mCooldownMgr.GetHistoryCoolDownInfoByID(id, time))
			return {true, period->EndTime - time};
	return {};
}

Energy basicInfo::energyAt(std::int64_t time)
{
	if (mendEnergyClock(unit, time))
		UpdateToFile();
	return energyOf(unit, time);
}

bool basicInfo::addStamina(std::int64_t amount, std::int64_t time, bool force)
{
	if (IsInInfiniteStamina(time).running)
		return true;
	if (!changeStamina(unit, amount, time, force))
	{
		dlog("not enough stamina...", amount);
		return false;
	}
	UpdateToFile();
	refreshStaminaAlarmNotify();
	return true;
}

basicInfo::StaminaClock basicInfo::getStaminaAndRemainFullTimeAndNextRemainTime()
{
	const std::int64_t now = wallSeconds();
	const std::int64_t max = getMaxStamina();
	const Energy energy = energyAt(now);
	if (energy.stamina >= max)
		return {energy.stamina, 0, 0};
	const std::int64_t next = STAMINA_RECV_TIME - (now - energy.tick_base);
	return {energy.stamina, next + (max - energy.stamina - 1) * STAMINA_RECV_TIME, next};
}

void basicInfo::refreshStaminaAlarmNotify()
{
	silence.renew();
	CancelAlarmNoticfy(LOCAL_NOTIFY_STAMINA);
	const std::int64_t until_full = getStaminaAndRemainFullTimeAndNextRemainTime().until_full;
	if (!GetIsEnergyOn() || until_full == 0)
		return;
	if (!isInBackground())
		after(static_cast<double>(std::max<std::int64_t>(until_full - silence_before_full, 0)), silence,
			[] { CancelAlarmNoticfy(LOCAL_NOTIFY_STAMINA); });
	SetAlarmNoticfy(LOCAL_NOTIFY_STAMINA, text(text_game_name), text(1397), static_cast<double>(until_full));
}
