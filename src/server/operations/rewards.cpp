// What the player is given.
#include "rules/shop/rewards.h"
#include "core/clock.h"
#include "rules/cooldown_ids.h"
#include "rules/cooldowns.h"
#include "rules/protocol/result_codes.h"
#include "server/operations/tables.h"

namespace
{
OperationResult rewardRating(PlayerData& player, const Arguments& arguments)
{
	const std::int64_t version = wholeAt(arguments, 0);
	const auto known = player.cooldowns.find(COOL_EVENT_APPSTORE);
	if (known != player.cooldowns.end() && known->second.Flag1 == version)
		return {ERROR_INDEX};
	CooldownRecord record = permanentCooldown(COOL_EVENT_APPSTORE, wallSeconds());
	record.Flag1 = version;
	addCooldown(player, record);
	player.basic.Gold += rating_gold;
	return {};
}

OperationResult rewardWeChat(PlayerData& player, const Arguments&)
{
	if (player.cooldowns.contains(COOL_WEXIN_AWARD))
		return {ERROR_INDEX};
	const std::int64_t now = wallSeconds();
	addCooldown(player, permanentCooldown(COOL_WEXIN_AWARD, now));
	giveReward(player.basic, player.items, wechat_welcome, now);
	return {};
}

constexpr KnownOperation table[] = {
	{SYS_BASIC, "getScoreusReward", rewardRating},
	{SYS_BASIC, "WeXinAward", rewardWeChat},
};
}

OperationTable rewardOperations()
{
	return table;
}
