#include "player/goods/basic_info.h"

#include "core/clock.h"
#include "phone/analytics.h"
#include "player/client.h"
#include "player/link/device_ids.h"
#include "player/link/link.h"
#include "player/link/server_data.h"
#include "player/player.h"
#include "rules/cooldowns.h"
#include "rules/define.h"
#include "rules/updates.h"
#include "runtime/edition.h"
#include "runtime/player.h"
#include "runtime/ui/following.h"
#include "runtime/ui/resting.h"

namespace
{
constexpr std::int64_t first_level = MIN_MAPID;

std::int64_t majorVersion()
{
	return rewardedVersion(SERVER_VERSION);
}
}

basicInfo& GetBasicInfo()
{
	return g_client.player->mBasicInfo;
}

int getFirstMaxMapID()
{
	return g_client.player ? static_cast<int>(GetBasicInfo().getFirstMaxMapID()) : 0;
}

std::pair<std::int64_t, std::int64_t> goldAndCoins()
{
	if (!g_client.player)
		return {};
	return {GetBasicInfo().unit.Gold, GetBasicInfo().unit.Money};
}

// In the middle of a reset the player is an empty one, whom no screen should show.
std::optional<int> runningTimeLimits()
{
	if (!g_client.player || resetIsOpen())
		return std::nullopt;
	const auto runs = [now = wallSeconds()](const auto& entry) { return !hasEnded(entry.second, now); };
	return static_cast<int>(std::ranges::count_if(g_client.player->mCooldownMgr.units, runs));
}

basicInfo::basicInfo(PlayerAbstract& owner) : NetSingleUnit(owner, "mBasicInfo", SYS_BASIC)
{
	registerOperations();
}

void basicInfo::onRookieLogin()
{
	unit.RookieStep = 0;
	unit.MaxStamina = NEW_PLAYER_STAMINA;
	unit.Stamina = NEW_PLAYER_STAMINA;
	unit.StaminaUpTime = wallSeconds();
	unit.Version = majorVersion();
	unit.PlayerFlag |= PF_Rookie;
	UpdateToFile();
	FixMaxMapStartTime();
}

bool basicInfo::onLoaded()
{
	if (!NetSingleUnit::onLoaded())
		return false;
	if (!(unit.PlayerFlag & PF_Rookie))
		onRookieLogin();
	continueTutorial(unit.RookieStep);
	return player.mPacketCache.CheckPacketCache(unit.PacketId);
}

std::int64_t basicInfo::GenerateUUID()
{
	UpdateToFile();
	return ++unit.ItemUUID;
}

std::int64_t basicInfo::GetPacketID()
{
	UpdateToFile();
	return ++unit.PacketId;
}

void basicInfo::setFirstMaxMapID(std::int64_t level)
{
	unit.MaxMap = getSecondMaxMapID() * second_line + level;
	UpdateToFile();
}

void basicInfo::setSecondMaxMapID(std::int64_t level)
{
	unit.MaxMap = level * second_line + getFirstMaxMapID();
	UpdateToFile();
}

bool basicInfo::SetMaxMap(std::int64_t level, bool force)
{
	if (!openNextLevel(player.books(), level, wallSeconds(), force))
		return false;
	player.booksHaveChanged();
	nextLevelHasOpened();
	return true;
}

void basicInfo::nextLevelHasOpened() const
{
	analyticsAccount(GetAnalyticsAccountDeviceID(), getFirstMaxMapID() - first_level + 1);
}

void basicInfo::AddStars(std::int64_t stars)
{
	unit.StarCount += stars;
	UpdateToFile();
}

void basicInfo::SetRookieStep(std::int64_t level)
{
	if (unit.RookieStep != 0 || level != first_level)
		return;
	unit.RookieStep = level;
	UpdateToFile();
}

void basicInfo::FixMaxMapStartTime()
{
	if (unit.MaxMapStartTime != 0)
		return;
	unit.MaxMapStartTime = wallSeconds();
	UpdateToFile();
}

bool basicInfo::CheckCodeVersion() const
{
	return unit.Version < majorVersion();
}
