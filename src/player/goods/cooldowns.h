// "Once a day", "once ever", "for two minutes", "three times a week": each such rule is a cooldown record,
// under a fixed id. While the record runs, the thing has happened within its period; five free values carry
// counts and marks. An expired record is dropped when it is next looked up. Beside the stored records there
// is a second set for short waits, which is never stored.
#pragma once

#include "core/callback_slot.h"
#include "player/storage/unit.h"
#include "rules/cooldowns.h"

#include <utility>

class coolDownMgr : public NetMultiUnit<CooldownRecord>
{
public:
	explicit coolDownMgr(PlayerAbstract& owner);

	Records<CooldownRecord> cacheUnits; // for short waits; the server can replace them all

	void onRookieLogin() {}
	bool onLoaded() override;

	// `length` in days or seconds; without `start` it begins now. If the id has a record already, expired or
	// not, returns false and that record: for a fresh period, end the old one first.
	std::pair<bool, CooldownRecord*> AddCoolDownInfo(
		std::int64_t id, int kind, std::int64_t length = 0, std::int64_t start = 0);
	CooldownRecord* GetCoolDownInfoByID(std::int64_t id);                           // none when it has ended
	CooldownRecord* GetHistoryCoolDownInfoByID(std::int64_t id, std::int64_t time); // as of that time
	CooldownRecord* GetHistoryCoolDownInfoByID(std::int64_t id) { return getUnit(id); } // ended or not
	void EndCoolDownByID(std::int64_t id) { delUnit(id); }

	std::pair<bool, CooldownRecord*> AddCoolDownInfo_cache(
		std::int64_t id, int kind, std::int64_t length = 0, std::int64_t start = 0);
	CooldownRecord* GetCoolDownInfoByID_cache(std::int64_t id);
	void updateCache(Packet& packet);
};

inline CallbackSlot<Value> OpenLimitlayer; // the sign-in screen, while it is open
