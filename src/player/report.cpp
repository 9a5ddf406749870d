// The player's data as `playtest` prints it.
#include "runtime/reports.h"

#include "core/clock.h"
#include "core/json.h"
#include "player/client.h"
#include "player/link/link.h"
#include "player/player.h"

#include <nlohmann/json.hpp>

namespace
{
nlohmann::json jsonOf(const Value& value)
{
	return nlohmann::json::parse(writeJson(value));
}

// [number, operation's name, arguments...]
nlohmann::json operationReport(const PlayerAbstract& player, const Value::List& operation)
{
	constexpr std::size_t first_argument = 4;
	const Value entry = operation;
	const NetAbstract* unit = player.GetSystem(entry[1].whole());
	nlohmann::json report = {entry[0].whole(), unit ? unit->operationOf(entry[2].whole()) : "?"};
	for (std::size_t i = first_argument; i < operation.size(); ++i)
		report.push_back(jsonOf(operation[i]));
	return report;
}
}

nlohmann::json playerReport()
{
	if (!g_client.player)
		return nullptr;
	PlayerAbstract& player = *g_client.player;
	const BasicRecord& basic = player.mBasicInfo.unit;
	nlohmann::json items = nlohmann::json::object();
	for (const auto& [id, item] : player.mPackageMgr.units)
		items[std::to_string(id)] = item.Count + item.TempCount;
	nlohmann::json close_friends = nlohmann::json::array();
	for (const auto& [id, one] : player.mSocialMgr.units)
		if (one.Intimate == 1)
			close_friends.push_back(id);
	const auto unlimited = player.mBasicInfo.IsInInfiniteStamina(wallSeconds()); // levels cost no energy
	return {{"id", g_client.GetPlayerId()}, {"name", player.mPlayerBase.GetPlayerName()},
		{"coins", basic.Money}, {"gold", basic.Gold},
		{"stamina", player.mBasicInfo.getStamina(wallSeconds())},
		{"free_minutes", (unlimited.running ? unlimited.seconds_left + 59 : 0) / 60},
		{"highest", player.mBasicInfo.getFirstMaxMapID()}, {"stars", basic.StarCount}, {"items", items},
		{"helpers", player.mBasicInfo.GetHelpUnlockPlayerInfo().players}, {"close_friends", close_friends},
		{"online", CheckNetConnected()}};
}

nlohmann::json queueReport()
{
	if (!g_client.player)
		return nullptr;
	const QueueRecord& queue = g_client.player->mPacketCache.unit;
	nlohmann::json waiting = nlohmann::json::array();
	for (const auto& [number, operation] : queue.cache)
		waiting.push_back(operationReport(*g_client.player, operation));
	return {{"min", queue.min}, {"max", queue.max}, {"waiting", waiting}};
}
