// The gates between the map's chapters. A gate waits behind its level until the player opens it: with enough
// stars, by waiting, for gold, or with the help of three friends.
#include "core/clock.h"
#include "phone/phone.h"
#include "player/client.h"
#include "player/player.h"
#include "rules/cooldown_ids.h"
#include "rules/tables.h"
#include "runtime/edition.h"
#include "runtime/texts.h"
#include "runtime/tips.h"

#include <algorithm>

namespace
{
constexpr std::int64_t first_gate = 1040; // also gives a booster
constexpr std::int64_t helpers_needed = 3;

// The Play Store edition pays like an iPhone: on the spot.
int payingPlatform()
{
	return GetChannel() == Channel_PlayStore ? PLATFORM_IOS : TARGET_PLATFORM_ID;
}

Value friendList(const std::vector<std::int64_t>& friends)
{
	return Value::List(friends.begin(), friends.end());
}
}

basicInfo::GateWait basicInfo::getRemainUnlockmapTime(std::int64_t time)
{
	const CooldownRecord* wait =
		player.mCooldownMgr.GetHistoryCoolDownInfoByID(COOL_EVENT_TIMEUP_UNLOCK, time);
	if (!wait || wait->EndTime <= time)
		return {};
	return {.over = false, .seconds_left = wait->EndTime - time};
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
		showTips(text(42));
		return GateAnswer::refused;
	}
	const GateRow* gate = MapLockConf(level);
	if (!gate || level != getFirstMaxMapID()) // a gate that is open already costs nothing more
		return GateAnswer::refused;

	const std::int64_t now = wallSeconds();
	const int platform = payingPlatform();
	switch (key)
	{
	case GateKey::stars:
		if (unit.StarCount < gate->star && !getRemainUnlockmapTime(now).over)
			return GateAnswer::needs_stars;
		break;
	case GateKey::gold:
		if (platform == PLATFORM_IOS && !addGold(-gate_price)) // elsewhere the server takes it
			return GateAnswer::needs_gold;
		break;
	case GateKey::friends:
		if (GetHelpUnlockPlayerInfo().count < helpers_needed)
			return GateAnswer::needs_friends;
		break;
	case GateKey::ask_friends:
		sendServer("MapUnlock", level, static_cast<int>(key), friendList(friends), now, 0, platform);
		return GateAnswer::asked;
	}

	if (level == first_gate)
	{
		player.mPackageMgr.addItem(gift, 1);
		player.mPackageMgr.UpdateToFile();
	}
	SetMaxMap(level + 1, true);
	UpdateToFile();
	sendServerCache("MapUnlock", level, static_cast<int>(key), Value::List{}, now, gift, platform);
	return GateAnswer::opened;
}

void basicInfo::HandleMapUnlock(std::int64_t result)
{
	if (result != 0)
		return logwarn("the server refused to open a gate:", result);
	if (const std::int64_t highest = getFirstMaxMapID(); !player.mMapMgr.getUnit(highest))
		player.mMapMgr.addMap(highest);
	player.mCooldownMgr.EndCoolDownByID(COOL_PLAYER_HELP_UNLOCK); // the friends' help is used up
}
