#include "rules/energy.h"

#include <algorithm>

std::int64_t maxStamina(const BasicRecord& record)
{
	return record.MaxStamina == 0 ? NEW_PLAYER_STAMINA : record.MaxStamina;
}

bool mendEnergyClock(BasicRecord& record, std::int64_t time)
{
	if (record.StaminaUpTime - time <= maxStamina(record) * STAMINA_RECV_TIME)
		return false;
	record.StaminaUpTime = time;
	record.Stamina = std::max<std::int64_t>(record.Stamina, 0); // below 0 it stood for growth that was spent
	return true;
}

Energy RefreshStamina(BasicRecord& record, std::int64_t time)
{
	mendEnergyClock(record, time);
	const std::int64_t max = maxStamina(record);
	if (time < record.StaminaUpTime) // the device's clock was set back
	{
		const std::int64_t lost = (record.StaminaUpTime - time) / STAMINA_RECV_TIME + 1;
		const std::int64_t stamina = std::max<std::int64_t>(record.Stamina - lost, 0);
		return {stamina, stamina >= max ? time : record.StaminaUpTime - lost * STAMINA_RECV_TIME};
	}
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
	const std::int64_t max = maxStamina(record);
	const std::int64_t now = RefreshStamina(record, time).stamina;
	if (now + amount < 0)
		return false;
	if (amount > 0 && !force)
		amount = std::max<std::int64_t>(std::min(amount, max - now), 0);
	if (amount > 0 && now + amount > max)
	{
		// Above the cap nothing grows, so what has grown until now has to be put down.
		record.Stamina = now + amount;
		record.StaminaUpTime = time;
	}
	else
	{
		record.Stamina += amount;
	}
	return true;
}
