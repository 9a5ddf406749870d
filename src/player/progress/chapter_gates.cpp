// The gates between the map's chapters. A gate waits behind its level until the player opens it: with enough
// stars, by waiting, for gold, or with the help of three friends.
#include "core/clock.h"
#include "phone/phone.h"
#include "player/client.h"
#include "player/link/requests.h"
#include "player/player.h"
#include "rules/cooldown_ids.h"
#include "runtime/edition.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/tips.h"

namespace
{
Value friendList(const std::vector<std::int64_t>& friends)
{
	return Value::List(friends.begin(), friends.end());
}
}

basicInfo::GateWait basicInfo::getRemainUnlockmapTime(std::int64_t time)
{
	const std::int64_t left = gateWaitLeft(player.mCooldownMgr.units, time);
	return {.over = left == 0, .seconds_left = left};
}

basicInfo::GateHelp basicInfo::GetHelpUnlockPlayerInfo()
{
	const CooldownRecord* help = player.mCooldownMgr.GetCoolDownInfoByID(COOL_PLAYER_HELP_UNLOCK);
	if (!help)
		return {};
	GateHelp result{.count = help->Flag4};
	for (const std::int64_t helper : {help->Flag1, help->Flag2, help->Flag3})
		if (helper > 0)
			result.players.push_back(helper);
	return result;
}

GateAnswer basicInfo::UnlockMap(
	std::int64_t level, GateKey key, const std::vector<std::int64_t>& friends, std::int64_t gift)
{
	if (level >= MAX_MAPID)
	{
		showLastingTip(text_all_levels_won);
		return GateAnswer::refused;
	}
	const std::int64_t now = wallSeconds();
	const int platform = bookedPlatform();
	if (key == GateKey::ask_friends)
	{
		if (!isClosedGate(unit, level) || friends.empty())
			return GateAnswer::refused;
		const bool was_sent = askServer(
			*this, "MapUnlock", {level, static_cast<int>(key), friendList(friends), now, 0, platform});
		return was_sent ? GateAnswer::asked : GateAnswer::refused;
	}
	const GateAnswer answer = openGate(player.books(), {level, key, gift, platform, now});
	if (answer != GateAnswer::opened)
		return answer;
	player.booksHaveChanged();
	nextLevelHasOpened();
	sendServerCache("MapUnlock", level, static_cast<int>(key), Value::List{}, now, gift, platform);
	return answer;
}

void basicInfo::HandleMapUnlock(std::int64_t result)
{
	if (result != 0)
		return logwarn("the server refused to open a gate:", result);
	const std::int64_t highest = getFirstMaxMapID();
	if (!player.mMapMgr.getUnit(highest))
		player.mMapMgr.addMap(highest);
	if (!isClosedGate(unit, highest)) // else friends were only asked, and earlier help still counts
		player.mCooldownMgr.EndCoolDownByID(COOL_PLAYER_HELP_UNLOCK);
}
