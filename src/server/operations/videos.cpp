// Videos, offers and shared pictures. Only the phone can know that one was seen; the server sees to the
// limits.
#include "rules/videos.h"
#include "rules/cooldown_ids.h"
#include "rules/result_codes.h"
#include "server/operations/tables.h"

namespace
{
// What it was for, and the time. One that earns nothing any more is no fault.
OperationResult videoWasWatched(PlayerData& player, const Arguments& arguments)
{
	const std::int64_t number = wholeAt(arguments, 0);
	if (number < static_cast<int>(VideoFor::energy) || number > static_cast<int>(VideoFor::map))
		return {ERROR_INDEX};
	const auto kind = static_cast<VideoFor>(number);
	bookVideo(booksOf(player), kind, wholeAt(arguments, 1));
	if (kind == VideoFor::extra_moves)
		player.cooldowns.at(COOL_EVENT_ADS_DAILY).Flag1 = 1; // until `useWatchedVideo`
	return {};
}

OperationResult claimBonus(PlayerData& player, const Arguments& arguments)
{
	bookVideoBonus(booksOf(player), wholeAt(arguments, 0));
	return {};
}

OperationResult shipHasCome(PlayerData& player, const Arguments& arguments)
{
	bookShip(player.cooldowns, wholeAt(arguments, 0));
	return {};
}

// The gold, and the time.
OperationResult claimShipGold(PlayerData& player, const Arguments& arguments)
{
	return {bookShipGold(booksOf(player), wholeAt(arguments, 0), wholeAt(arguments, 1)) ? ERROR_NONE
																						: ERROR_INDEX};
}

OperationResult claimShareReward(PlayerData& player, const Arguments& arguments)
{
	return {bookShareReward(booksOf(player), wholeAt(arguments, 0)) ? ERROR_NONE : ERROR_INDEX};
}

OperationResult claimOfferWallGold(PlayerData& player, const Arguments& arguments)
{
	const std::int64_t gold = wholeAt(arguments, 0);
	if (gold < 1 || gold > most_offer_wall_gold)
		return {ERROR_INDEX};
	player.basic.Gold += gold;
	return {};
}

constexpr KnownOperation table[] = {
	{SYS_BASIC, "AdsGet", videoWasWatched},
	{SYS_BASIC, "AdsRewardGet", claimBonus},
	{SYS_BASIC, "sendAdsInGame", shipHasCome},
	{SYS_BASIC, "sendAdsInGameReward", claimShipGold},
	{SYS_BASIC, "getSSAward", claimShareReward},
	{SYS_BASIC, "offerWallAdsreward", claimOfferWallGold},
};
}

OperationTable videoOperations()
{
	return table;
}

bool useWatchedVideo(PlayerData& player)
{
	const auto video = player.cooldowns.find(COOL_EVENT_ADS_DAILY);
	if (video == player.cooldowns.end() || video->second.Flag1 == 0)
		return false;
	video->second.Flag1 = 0;
	return true;
}
