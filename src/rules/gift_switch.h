// A player may turn gifts of energy away. The server keeps the switch in a cooldown record and heeds it.
#pragma once

#include "rules/cooldown_ids.h"
#include "rules/protocol/records.h"

// 1: gifts are welcome, as they are for everybody who has never touched the switch. 0: they are refused.
inline std::int64_t IsAcceptPower(const Records<CooldownRecord>& cooldowns)
{
	const auto kept = cooldowns.find(COOL_ACCEPT_POWER);
	return kept == cooldowns.end() ? 1 : kept->second.Flag1;
}
