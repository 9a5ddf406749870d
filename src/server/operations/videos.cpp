// Videos, offers and shared pictures. Only the phone can know that one was seen;
// the server sees to the limits.
#include "rules/events/videos.h"
#include "core/clock.h"
#include "rules/calendar.h"
#include "rules/cooldown_ids.h"
#include "rules/protocol/result_codes.h"
#include "server/operations/tables.h"

namespace
{
// A day's limit for what the game's records don't count. An honest player never reaches it.
struct Allowance
{
	const char* note;
	std::int64_t a_day;
};
constexpr Allowance cinema_visits{"cinema visits", 40}; // all along the river, on two devices
constexpr Allowance offer_wall_gold{"offer wall gold", 1000};

// By the server's clock. False when it is more than today has left.
bool drawOn(PlayerData& player, const Allowance& allowance, std::int64_t amount)
{
	Value& note = player.notes[allowance.note];
	const std::int64_t today = midnightOf(wallSeconds());
	const std::int64_t drawn = note["day"].whole() == today ? note["drawn"].whole() : 0;
	if (amount < 1 || amount > allowance.a_day - drawn)
		return false;
	note = Value::Record{{"day", today}, {"drawn", drawn + amount}};
	return true;
}

// Arguments: what the video was for, and the time. One that earns nothing any more is no fault.
OperationResult videoWasWatched(PlayerData& player, const Arguments& arguments)
{
	const std::int64_t number = wholeAt(arguments, 0);
	if (number < static_cast<int>(VideoFor::energy) || number > static_cast<int>(VideoFor::map))
		return {ERROR_INDEX};
	const auto kind = static_cast<VideoFor>(number);
	if (kind == VideoFor::map && !drawOn(player, cinema_visits, 1))
		return {ERROR_INDEX};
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

// Arguments: the gold, and the time.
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
	if (!drawOn(player, offer_wall_gold, gold))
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
