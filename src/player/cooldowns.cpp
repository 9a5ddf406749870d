#include "player/cooldowns.h"

#include "core/clock.h"
#include "rules/calendar.h"

#include <algorithm>

CallbackSlot<Value> OpenLimitlayer;

namespace
{
constexpr std::int64_t most_days = 100000; // more than a calendar of ours will ever see

CooldownRecord newRecord(std::int64_t id, int kind, std::int64_t length, std::int64_t start)
{
	CooldownRecord record;
	record.ID = id;
	record.Type = kind;
	record.HistoryFlag = start != 0;
	record.OccurTime = start != 0 ? start : wallSeconds();
	if (kind == COOLDOWN_DAY)
		record.EndTime = midnightOf(record.OccurTime, static_cast<int>(std::min(length, most_days)));
	else
		record.EndTime = kind == COOLDOWN_INFI ? -1 : record.OccurTime + length;
	return record;
}

bool isOver(const CooldownRecord& record, std::int64_t time)
{
	return record.Type != COOLDOWN_INFI && time > record.EndTime;
}
}

std::int64_t composedCooldown(std::int64_t base, std::int64_t number)
{
	std::int64_t shift = 10;
	while (shift <= number)
		shift *= 10;
	return base * shift + number;
}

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
	{ return isOver(entry.second, now) && !entry.second.HistoryFlag; };
	if (std::erase_if(units, ended) > 0)
		UpdateToFile();
	return true;
}

std::pair<bool, CooldownRecord*> coolDownMgr::AddCoolDownInfo(std::int64_t id, int kind, std::int64_t length,
															  std::int64_t start)
{
	if (CooldownRecord* record = getUnit(id))
		return {false, record};
	UpdateToFile();
	return {true, &addUnit(newRecord(id, kind, length, start))};
}

CooldownRecord* coolDownMgr::GetCoolDownInfoByID(std::int64_t id)
{
	return GetHistoryCoolDownInfoByID(id, wallSeconds());
}

CooldownRecord* coolDownMgr::GetHistoryCoolDownInfoByID(std::int64_t id, std::int64_t time)
{
	CooldownRecord* record = getUnit(id);
	if (!record || !isOver(*record, time))
		return record;
	delUnit(id);
	return nullptr;
}

std::pair<bool, CooldownRecord*> coolDownMgr::AddCoolDownInfo_cache(std::int64_t id, int kind,
																	std::int64_t length, std::int64_t start)
{
	const auto [place, added] = cacheUnits.try_emplace(id, newRecord(id, kind, length, start));
	return {added, &place->second};
}

CooldownRecord* coolDownMgr::GetCoolDownInfoByID_cache(std::int64_t id)
{
	const auto found = cacheUnits.find(id);
	if (found == cacheUnits.end())
		return nullptr;
	if (!isOver(found->second, wallSeconds()))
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
