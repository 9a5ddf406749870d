// Thanks for updating. No player can have a newer version than the one that the server hands out.
#include "rules/updates.h"
#include "core/clock.h"
#include "rules/cooldown_ids.h"
#include "rules/cooldowns.h"
#include "rules/protocol/result_codes.h"
#include "server/documents.h"
#include "server/operations/tables.h"
#include "server/world.h"

namespace
{
bool isKnownApp(std::int64_t app, World& world)
{
	return app >= appVersionOf(first_version) && app <= appVersionOf(newestVersion(world.folder()));
}

OperationResult rewardVersion(PlayerData& player, const Arguments&, World& world)
{
	const std::int64_t newest = rewardedVersion(newestVersion(world.folder()));
	if (player.basic.Version >= newest)
		return {ERROR_INDEX};
	player.basic.Version = newest;
	giveReward(player.basic, player.items, version_reward, wallSeconds());
	return {};
}

OperationResult recordApp(PlayerData& player, const Arguments& arguments, World& world)
{
	const std::int64_t app = wholeAt(arguments, 0);
	if (player.cooldowns.contains(COOL_EVENT_UPDATE_VERSION) || !isKnownApp(app, world))
		return {ERROR_INDEX};
	CooldownRecord record = permanentCooldown(COOL_EVENT_UPDATE_VERSION, wallSeconds());
	record.Flag1 = app;
	addCooldown(player, record);
	return {};
}

OperationResult rewardNewApp(PlayerData& player, const Arguments& arguments, World& world)
{
	const std::int64_t app = wholeAt(arguments, 0);
	const auto recorded = player.cooldowns.find(COOL_EVENT_UPDATE_VERSION);
	if (recorded == player.cooldowns.end() || recorded->second.Flag1 >= app || !isKnownApp(app, world))
		return {ERROR_INDEX};
	recorded->second.Flag1 = app;
	giveReward(player.basic, player.items, update_award, wallSeconds());
	return {};
}

constexpr KnownOperation table[] = {
	{SYS_BASIC, "GetVersionReward", rewardVersion},
	{SYS_BASIC, "recordUpdateVersion", recordApp},
	{SYS_BASIC, "getUpdateAward", rewardNewApp},
};
}

OperationTable updateOperations()
{
	return table;
}
