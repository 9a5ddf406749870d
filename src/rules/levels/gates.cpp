#include "rules/levels/gates.h"

#include "rules/cooldown_ids.h"
#include "rules/cooldowns.h"
#include "rules/define.h"
#include "rules/shop/rewards.h"
#include "rules/tables.h"

#include <algorithm>

namespace
{
bool friendsHaveHelped(const Records<CooldownRecord>& cooldowns, std::int64_t time)
{
	return isRunning(cooldowns, COOL_PLAYER_HELP_UNLOCK, time) &&
		cooldowns.at(COOL_PLAYER_HELP_UNLOCK).Flag4 >= gate_helpers;
}
}

std::int64_t goldTakenAtGate(std::int64_t platform)
{
	return platform == PLATFORM_IOS ? gate_price : 0;
}

bool isClosedGate(const BasicRecord& basic, std::int64_t level)
{
	return level < MAX_MAPID && MapLockConf(level) && level == basic.highestLevel();
}

std::int64_t gateWaitLeft(const Records<CooldownRecord>& cooldowns, std::int64_t time)
{
	const auto wait = cooldowns.find(COOL_EVENT_TIMEUP_UNLOCK);
	return wait == cooldowns.end() || hasEnded(wait->second, time) ? 0 : wait->second.EndTime - time;
}

GateAnswer openGate(const PlayerBooks& books, const GateOpening& opening)
{
	if (!isClosedGate(books.basic, opening.level))
		return GateAnswer::refused;
	switch (opening.key)
	{
	case GateKey::stars:
		if (books.basic.StarCount < MapLockConf(opening.level)->star &&
			gateWaitLeft(books.cooldowns, opening.time) > 0)
			return GateAnswer::needs_stars;
		break;
	case GateKey::gold:
		if (books.basic.Gold < goldTakenAtGate(opening.platform))
			return GateAnswer::needs_gold;
		books.basic.Gold -= goldTakenAtGate(opening.platform);
		break;
	case GateKey::friends:
		if (!friendsHaveHelped(books.cooldowns, opening.time))
			return GateAnswer::needs_friends;
		break;
	default:
		return GateAnswer::refused;
	}
	if (opening.level == first_gate && std::ranges::find(gate_gifts, opening.gift) != gate_gifts.end())
		giveItem(books.items, {opening.gift, 1}, opening.time);
	openNextLevel(books, opening.level + 1, opening.time, true);
	books.cooldowns.erase(COOL_PLAYER_HELP_UNLOCK); // the friends' help is used up
	return GateAnswer::opened;
}
