#include "player/progress/lucky_claims.h"

#include "engine/settings.h"
#include "player/client.h"
#include "player/player.h"
#include "rules/cooldown_ids.h"
#include "rules/events/event_draws.h"

#include <sstream>
#include <string>
#include <vector>

namespace
{
struct Claim
{
	std::int64_t row = 0;
	std::int64_t time = 0;
};

// Holds row and time of each claim, oldest first: the order in which they are answered.
std::string settingName()
{
	return "luckyClaims" + std::to_string(g_client.getAccountId());
}

std::vector<Claim> keptClaims()
{
	std::vector<Claim> claims;
	std::istringstream numbers(settingText(settingName()));
	for (Claim claim; numbers >> claim.row >> claim.time;)
		if (luckyPrize(claim.row))
			claims.push_back(claim);
	return claims;
}

void keep(const std::vector<Claim>& claims)
{
	std::string numbers;
	for (const Claim& claim : claims)
		numbers += std::to_string(claim.row) + " " + std::to_string(claim.time) + " ";
	numbers.empty() ? dropSetting(settingName()) : setSetting(settingName(), numbers);
	saveSettings();
}

void send(const Claim& claim)
{
	const LuckyPrize& prize = *luckyPrize(claim.row);
	Value::List items;
	if (!prize.reward.items.empty())
		items = {prize.reward.items[0].id, prize.reward.items[0].count, prize.label};
	g_client.player->mPackageMgr.sendServer("getActivityGift",
		Value::Record{{"gold", prize.reward.gold}, {"items", items}}, claim.row, claim.time);
}
}

void sendLuckyClaim(std::int64_t row, std::int64_t time)
{
	if (!luckyPrize(row))
		return;
	std::vector<Claim> claims = keptClaims();
	claims.push_back({row, time});
	keep(claims);
	send(claims.back());
}

void sendLuckyClaimsAgain()
{
	for (const Claim& claim : keptClaims())
		send(claim);
}

int unansweredLuckyClaims()
{
	return static_cast<int>(keptClaims().size());
}

// From this record, a server that has lost its file learns that the purse has the prize. But the purse that
// comes now lacks the prize until the claim is answered.
void forgetUnansweredLuckyPrizes()
{
	if (unansweredLuckyClaims() > 0)
		g_client.player->mCooldownMgr.EndCoolDownByID(COOL_EVENT_ACTIVITY_GIFT_LASTDAY);
}

void luckyClaimWasAnswered()
{
	std::vector<Claim> claims = keptClaims();
	if (claims.empty())
		return;
	claims.erase(claims.begin());
	keep(claims);
}
