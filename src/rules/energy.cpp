#include "rules/energy.h"

#include "rules/calendar.h"

#include <algorithm>

namespace
{
// The time at which the record comes, or came, to 0.
std::int64_t reachesZero(const BasicRecord& record)
{
	return record.StaminaUpTime - record.Stamina * STAMINA_RECV_TIME;
}

bool isNotedFarAhead(const BasicRecord& record, std::int64_t time)
{
	return record.StaminaUpTime - time > maxStamina(record) * STAMINA_RECV_TIME;
}
}

std::int64_t maxStamina(const BasicRecord& record)
{
	return record.MaxStamina == 0 ? NEW_PLAYER_STAMINA : record.MaxStamina;
}

bool mendEnergyClock(BasicRecord& record, std::int64_t time)
{
	if (isNotedFarAhead(record, time))
		record.Stamina = std::max<std::int64_t>(record.Stamina, 0);
	else if (reachesZero(record) - time > clocks_may_differ)
		record.Stamina = 0;
	else
		return false;
	record.StaminaUpTime = time;
	return true;
}

Energy RefreshStamina(BasicRecord& record, std::int64_t time)
{
	const std::int64_t max = maxStamina(record);
	if (!isNotedFarAhead(record, time))
	{
		const std::int64_t until_zero = reachesZero(record) - time;
		if (until_zero > 0 && until_zero <= clocks_may_differ)
			return {0, reachesZero(record)};
		if (time < record.StaminaUpTime) // the device's clock was set back
		{
			const std::int64_t lost = (record.StaminaUpTime - time) / STAMINA_RECV_TIME + 1;
			const std::int64_t stamina = std::max<std::int64_t>(record.Stamina - lost, 0);
			return {stamina, stamina >= max ? time : record.StaminaUpTime - lost * STAMINA_RECV_TIME};
		}
	}
	mendEnergyClock(record, time);
	if (record.Stamina >= max)
	{
		record.StaminaUpTime = time;
		return {record.Stamina, time};
	}
	const std::int64_t grown = (time - record.StaminaUpTime) / STAMINA_RECV_TIME;
	if (record.Stamina + grown < max)
		return {record.Stamina + grown, record.StaminaUpTime + grown * STAMINA_RECV_TIME};
	record.StaminaUpTime = time - (max - record.Stamina) * STAMINA_RECV_TIME;
	return {max, time};
}

Energy energyOf(BasicRecord record, std::int64_t time)
{
	return RefreshStamina(record, time);
}

bool changeStamina(BasicRecord& record, std::int64_t amount, std::int64_t time, bool force)
{
	mendEnergyClock(record, time);
	const Energy now = RefreshStamina(record, time);
	if (now.stamina + amount < 0)
		return false;
	if (amount > 0 && !force)
		amount = std::max<std::int64_t>(std::min(amount, maxStamina(record) - now.stamina), 0);
	if (amount <= 0)
	{
		record.Stamina += amount;
		return true;
	}
	// Above the cap nothing grows, and after the clock was set back the record holds another amount than is shown:
	// so what is there now has to be put down.
	const bool grows_on = record.StaminaUpTime <= time && now.tick_base <= time;
	record.Stamina = now.stamina + amount;
	record.StaminaUpTime = grows_on ? now.tick_base : time;
	return true;
}
