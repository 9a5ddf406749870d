// "Once a day", "once ever", "for two minutes", "three times a week": each such rule is a record here, under
// a fixed number. While the record is alive, the thing has happened within its period; five free values carry
// counts and marks. A record is found dead when somebody looks for it, and is dropped then. Beside the kept
// records there is a second set for short waits, which is never stored.
#pragma once

#include "core/callback_slot.h"
#include "player/unit.h"
#include "rules/cooldowns.h"

#include <utility>

class coolDownMgr : public NetMultiUnit<CooldownRecord>
{
public:
	explicit coolDownMgr(PlayerAbstract& owner);

	Records<CooldownRecord> cacheUnits; // for short waits; the server can replace them all

	void onRookieLogin() {}
	bool onLoaded() override;

	// `length` in days or seconds; without a start it begins now. False and the record that is there already,
	// alive or not: whoever wants a fresh period ends the old one first.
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

extern CallbackSlot<Value> OpenLimitlayer; // the sign-in screen, while it is open
