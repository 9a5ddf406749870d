#include "player/goods/cooldowns.h"

#include "core/clock.h"

#include <algorithm>

coolDownMgr::coolDownMgr(PlayerAbstract& owner) : NetMultiUnit(owner, "mCooldownMgr", SYS_COOLDOWN)
{
	registerNotify("init", [this](const auto&) { UpdateToFile(); });
	registerNotify("LimitTime",
		[](const auto& reply)
		{
			if (reply.error == 0)
				OpenLimitlayer(reply.extra[0]);
		});
}

// Records with a start of their own stay after their end: somebody may yet ask about that time.
bool coolDownMgr::onLoaded()
{
	if (!NetMultiUnit::onLoaded())
		return false;
	const std::int64_t now = wallSeconds();
	const auto ended = [now](const auto& entry)
	{ return hasEnded(entry.second, now) && !entry.second.HistoryFlag; };
	if (std::erase_if(units, ended) > 0)
		UpdateToFile();
	return true;
}

std::pair<bool, CooldownRecord*> coolDownMgr::AddCoolDownInfo(
	std::int64_t id, int kind, std::int64_t length, std::int64_t start)
{
	if (CooldownRecord* record = getUnit(id))
		return {false, record};
	UpdateToFile();
	return {true, &addUnit(newCooldown(id, kind, length, start, wallSeconds()))};
}

CooldownRecord* coolDownMgr::GetCoolDownInfoByID(std::int64_t id)
{
	return GetHistoryCoolDownInfoByID(id, wallSeconds());
}

CooldownRecord* coolDownMgr::GetHistoryCoolDownInfoByID(std::int64_t id, std::int64_t time)
{
	CooldownRecord* record = getUnit(id);
	if (!record || !hasEnded(*record, time))
		return record;
	delUnit(id);
	return nullptr;
}

std::pair<bool, CooldownRecord*> coolDownMgr::AddCoolDownInfo_cache(
	std::int64_t id, int kind, std::int64_t length, std::int64_t start)
{
	const auto [place, added] =
		cacheUnits.try_emplace(id, newCooldown(id, kind, length, start, wallSeconds()));
	return {added, &place->second};
}

CooldownRecord* coolDownMgr::GetCoolDownInfoByID_cache(std::int64_t id)
{
	const auto found = cacheUnits.find(id);
	if (found == cacheUnits.end())
		return nullptr;
	if (!hasEnded(found->second, wallSeconds()))
		return &found->second;
	cacheUnits.erase(found);
	return nullptr;
}

void coolDownMgr::updateCache(Packet& packet)
{
	cacheUnits.clear();
	for (std::int64_t left = packet.read().whole(); left > 0 && !packet.atEnd(); --left)
	{
		const CooldownRecord record = unpackUnit<CooldownRecord>(packet);
		cacheUnits.insert_or_assign(record.ID, record);
	}
}
