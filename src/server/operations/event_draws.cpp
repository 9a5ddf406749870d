// The prizes that the game draws by itself, at the lucky draw and at the festival: each once a day, and only
// what the tables can give.
#include "rules/events/event_draws.h"

#include "core/clock.h"
#include "rules/calendar.h"
#include "rules/cooldown_ids.h"
#include "rules/cooldowns.h"
#include "rules/events/activities.h"
#include "rules/events/weekly_events.h"
#include "rules/protocol/result_codes.h"
#include "server/event_standings.h"
#include "server/operations/tables.h"

#include <algorithm>
#include <array>
#include <cstdlib>

namespace
{
// False when that was done on this day already, or on a later one.
bool useUpDay(PlayerData& player, int record, std::int64_t time)
{
	return beginCooldown(player.cooldowns, newCooldown(record, COOLDOWN_DAY, 1, time, time));
}

// `item` begins with an id and a count; gold comes without one.
bool isPrize(const Reward& prize, std::int64_t gold, const Value& item)
{
	const ItemCount due = prize.items.empty() ? ItemCount{} : prize.items.front();
	return gold == prize.gold && item[0].whole() == due.id && item[1].whole() == due.count;
}

// --- The lucky draw.

constexpr const char* lucky_days = "luckyDays"; // a note: the row that was claimed, by the day's midnight
constexpr const char* lucky_held = "luckyHeld"; // a note: see `prizesHeldUntil`
constexpr std::int64_t claim_keeps = 90 * ONE_DAY_SEC;

std::int64_t rowNotedOn(const PlayerData& player, std::int64_t day)
{
	const auto days = player.notes.find(lucky_days);
	return days == player.notes.end() ? 0 : days->second[std::to_string(day)].whole();
}

// A player whom the device has handed over holds every prize up to the last claim of that time, although the
// server has noted none of them. 0 for other players.
std::int64_t prizesHeldUntil(const PlayerData& player)
{
	const auto last = player.cooldowns.find(COOL_EVENT_ACTIVITY_GIFT_LASTDAY);
	if (last != player.cooldowns.end() && rowNotedOn(player, midnightOf(last->second.OccurTime)) == 0)
		return last->second.OccurTime;
	const auto held = player.notes.find(lucky_held);
	return held == player.notes.end() ? 0 : held->second.whole();
}

// 0 when nothing was claimed on that day. For a day before a hand-over, `row` is taken to be the one.
std::int64_t rowClaimedOn(const PlayerData& player, std::int64_t day, std::int64_t row)
{
	const auto last = player.cooldowns.find(COOL_EVENT_ACTIVITY_GIFT_LASTDAY);
	if (last != player.cooldowns.end() && midnightOf(last->second.OccurTime) == day)
		return last->second.Flag1;
	if (const std::int64_t noted = rowNotedOn(player, day))
		return noted;
	return prizesHeldUntil(player) >= day ? row : 0;
}

void noteClaim(PlayerData& player, std::int64_t row, std::int64_t time)
{
	if (const std::int64_t held_until = prizesHeldUntil(player))
		player.notes[lucky_held] = held_until;
	Value::Record& days = player.notes[lucky_days].asRecord();
	days[std::to_string(midnightOf(time))] = row;
	const std::int64_t oldest = midnightOf(wallSeconds() - claim_keeps);
	std::erase_if(days, [oldest](const auto& day) { return std::atoll(day.first.c_str()) < oldest; });
	if (!useUpDay(player, COOL_EVENT_ACTIVITY_GIFT, time))
		return; // a later claim has overtaken this one
	CooldownRecord last_claim = permanentCooldown(COOL_EVENT_ACTIVITY_GIFT_LASTDAY, time);
	last_claim.Flag1 = row;
	addCooldown(player, last_claim);
}

// For a player in another time zone it may still be the day before, or already the next day, so those count
// too. Each of the three may be in another month.
bool isLuckyDrawOpen(const World& world, std::int64_t time)
{
	return std::ranges::any_of(std::array{time, time - ONE_DAY_SEC, time + ONE_DAY_SEC},
		[&world](std::int64_t moment)
		{ return eventWindow(world, lucky_draw_event, "openTime", moment).holds(moment); });
}

// Arguments: the prize, its row, the time. The game sends a claim until it is answered, so it may come late
// or twice.
OperationResult claimLuckyPrize(PlayerData& player, const Arguments& arguments, World& world)
{
	const Value claim = Value(arguments)[0];
	const std::int64_t row = wholeAt(arguments, 1);
	const std::int64_t time = wholeAt(arguments, 2);
	if (time > wallSeconds() + clock_may_lead || time < wallSeconds() - claim_keeps)
		return {event_refusal::wrong_clock};
	if (!isLuckyDrawOpen(world, time))
		return {event_refusal::closed};
	const LuckyPrize* prize = luckyPrize(row);
	if (!prize || !isPrize(prize->reward, claim["gold"].whole(), claim["items"]))
		return {ERROR_INDEX};
	if (const std::int64_t claimed = rowClaimedOn(player, midnightOf(time), row))
		return {claimed == row ? ERROR_NONE : ERROR_INDEX};
	giveReward(player.basic, player.items, prize->reward, time);
	noteClaim(player, row, time);
	return {};
}

// --- The festival. It is also played without a link, so its days are those that the game tells.

// Argument: the time.
OperationResult beginFestivalDay(PlayerData& player, const Arguments& arguments)
{
	const std::int64_t time = wholeAt(arguments, 0);
	if (time > wallSeconds() + clock_may_lead)
		return {event_refusal::wrong_clock};
	if (time <= 0 || !useUpDay(player, COOL_EVENT_SPRING_FESTIVAL, time))
		return {ERROR_INDEX};
	closeFestivalStages(player.activities);
	return {};
}

// 0 for what no row gives.
std::int64_t festivalRowOf(std::int64_t gold, const Value& item)
{
	for (std::int64_t row = 1; festivalPrize(row); ++row)
		if (isPrize(festivalPrize(row)->reward, gold, item))
			return row;
	return 0;
}

FestivalDraw drawBehind(const Value& claim)
{
	FestivalDraw rows;
	if (const std::int64_t gold = claim["gold"].whole())
		rows.push_back(festivalRowOf(gold, {}));
	for (const Value& item : claim["items"].list())
		rows.push_back(festivalRowOf(0, item));
	return rows;
}

// Each day begins with all stages closed, so a flag that stands on a day that has begun is of that day.
bool wasChainPassed(const PlayerData& player, std::int64_t time)
{
	const auto day = player.cooldowns.find(COOL_EVENT_SPRING_FESTIVAL);
	if (day == player.cooldowns.end() || time < day->second.OccurTime || hasEnded(day->second, time))
		return false;
	return isStagePassed(player.activities, last_festival_level);
}

// Arguments: the three prizes as one reward, the time.
OperationResult claimFestivalPrizes(PlayerData& player, const Arguments& arguments)
{
	const Value claim = Value(arguments)[0];
	const std::int64_t time = wholeAt(arguments, 1);
	const FestivalDraw rows = drawBehind(claim);
	if (!isFairDraw(rows) || claim["money"].whole() != 0 || !wasChainPassed(player, time))
		return {ERROR_INDEX};
	if (!useUpDay(player, COOL_EVENT_SPRING_REWARD, time))
		return {ERROR_INDEX};
	giveReward(player.basic, player.items, asFestivalGift(festivalReward(rows)), time);
	return {};
}

constexpr KnownOperation table[] = {
	{SYS_PACKAGE, "getActivityGift", claimLuckyPrize},
	{SYS_ACTIVITY, "resetSFData", beginFestivalDay},
	{SYS_ACTIVITY, "getSFReward", claimFestivalPrizes},
};
}

OperationTable eventDrawOperations()
{
	return table;
}
