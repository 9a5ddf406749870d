// Runs at the events: plays are given and sold, a run begins, and its result is booked once.
#include "core/clock.h"
#include "rules/cooldowns.h"
#include "rules/energy.h"
#include "rules/events/activities.h"
#include "rules/events/weekly_events.h"
#include "rules/protocol/result_codes.h"
#include "rules/shop/products.h"
#include "server/answers.h"
#include "server/event_standings.h"
#include "server/neighbours.h"
#include "server/operations/tables.h"

namespace
{
constexpr const char* open_run = "event_run"; // a player's note: its level, and when it began

// Far more than any run brings.
constexpr std::int64_t highest_score = 100'000'000;
constexpr std::int64_t most_collected = 100'000;

// --- plays

// Flag1 counts them. At the weekend, Flag2 says that the day's free ones were given.
CooldownRecord& todaysPlays(PlayerData& player, std::int64_t level)
{
	return runningCooldown(player.cooldowns, dailyCooldown(playsRecordOf(level), wallSeconds()));
}

// Plays that were paid for with money are never refused.
OperationResult sellPlays(PlayerData& player, std::int64_t level)
{
	if (!usePayment(player, PAY_TYPE_NONE, buy_index::activity_plays))
	{
		if (!isEventDay(level, wallSeconds()))
			return {event_refusal::closed};
		if (!payGold(player, plays_price))
			return {NOT_ENOUGH_GOLD};
	}
	todaysPlays(player, level).Flag1 += plays_sold;
	return {};
}

// Arguments: how many, whether they are free, the platform. How many is not the game's to say.
OperationResult addWeekdayPlays(PlayerData& player, const Arguments& arguments)
{
	if (!Value(arguments)[1].boolean())
		return sellPlays(player, weekday_level);
	if (!isEventDay(weekday_level, wallSeconds()))
		return {event_refusal::closed};
	if (!beginCooldown(player.cooldowns, dailyCooldown(COOL_STARWAR_FREETIME, wallSeconds())))
		return {ERROR_INDEX};
	todaysPlays(player, weekday_level).Flag1 += free_weekday_plays;
	return {};
}

// Arguments: how many, the platform, whether they are free. The map asks for the free ones at every refresh,
// so asking again is no fault: they are there.
OperationResult addWeekendPlays(PlayerData& player, const Arguments& arguments)
{
	if (!Value(arguments)[2].boolean())
		return sellPlays(player, weekend_level);
	if (!isEventDay(weekend_level, wallSeconds()))
		return {event_refusal::closed};
	CooldownRecord& plays = todaysPlays(player, weekend_level);
	if (std::exchange(plays.Flag2, 1) == 0)
		plays.Flag1 += free_weekend_plays;
	return {};
}

// Argument: the time.
OperationResult addDailyCharge(PlayerData& player, const Arguments& arguments)
{
	const std::int64_t time = wholeAt(arguments, 0);
	if (time > wallSeconds() + clock_may_lead)
		return {event_refusal::wrong_clock};
	return {giveDailyCharge(player.cooldowns, time) ? ERROR_NONE : ERROR_INDEX};
}

// --- the start

int takePlay(PlayerData& player, std::int64_t level)
{
	if (!isEventDay(level, wallSeconds()))
		return event_refusal::closed;
	CooldownRecord& plays = todaysPlays(player, level);
	if (plays.Flag1 <= 0)
		return level == weekday_level ? event_refusal::no_weekday_plays : event_refusal::no_weekend_plays;
	--plays.Flag1;
	return ERROR_NONE;
}

// The festival is also played without a link, so its stages begin at the time that the game tells. A chain
// that was begun in time may be played to its end.
int enterStage(PlayerData& player, std::int64_t stage, std::int64_t time, const World& world)
{
	if (time > wallSeconds() + clock_may_lead)
		return event_refusal::wrong_clock;
	if (stage != first_festival_level)
		return isStagePassed(player.activities, stage - 1) ? ERROR_NONE : ERROR_INDEX;
	if (!eventWindow(world, festival_event, "openTime", time).holds(time))
		return event_refusal::closed;
	const bool is_paid =
		levelsCostNothing(player.cooldowns, time) || changeStamina(player.basic, -level_start_stamina, time);
	return is_paid ? ERROR_NONE : ERROR_INDEX;
}

// Arguments: the level; for a stage of the festival also the time.
OperationResult startRun(PlayerData& player, const Arguments& arguments, World& world)
{
	const std::int64_t level = wholeAt(arguments, 0);
	if (!isWeeklyLevel(level) && !isFestivalStage(level))
		return {ERROR_INDEX};
	const std::int64_t time = isWeeklyLevel(level) ? wallSeconds() : wholeAt(arguments, 1);
	if (const int error =
			isWeeklyLevel(level) ? takePlay(player, level) : enterStage(player, level, time, world))
		return {error};
	player.activities.try_emplace(level, ActivityRecord{.mapId = level, .week = weekOf(wallSeconds())});
	player.notes[open_run] = Value::Record{{"level", level}, {"began", time}};
	return {0, Value::Record{{"mapId", level}}};
}

// --- the end

// The game has added the run to this week's totals, also when it belongs to last week's:
// it is told what holds.
Value::List totalsAsTheyAre(const PlayerData& player, std::int64_t level)
{
	PlayerData without = player;
	without.activities.erase(level);
	return changedData(without, player);
}

// Arguments: the level, its score and stars, moves, seconds, the time, boosters used, the version, what was
// collected. Stars are counted here again.
OperationResult endRun(PlayerData& player, const Arguments& arguments)
{
	constexpr std::size_t place_of_collected = 8;
	const std::int64_t level = wholeAt(arguments, 0);
	ActivityRecord run{
		.mapId = level, .scorePve = wholeAt(arguments, 1), .record = wholeAt(arguments, place_of_collected)};
	const Value start = std::exchange(player.notes[open_run], {});
	const LevelTerms* terms = levelTerms(level);
	const bool is_believable =
		run.scorePve >= 0 && run.scorePve <= highest_score && run.record >= 0 && run.record <= most_collected;
	if (!terms || start["level"].whole() != level || !is_believable)
		return {ERROR_INDEX};
	run.honorPve = terms->stars(run.scorePve);

	if (isFestivalStage(level))
	{
		run.record = festivalStagePassed(player.activities, level, run.honorPve);
		updatePVEMapInfo(player.activities[level], run);
		return {};
	}
	bookRun(player, run, start["began"].whole());
	if (level == weekend_level)
		beginCooldown(player.cooldowns, permanentCooldown(COOL_ROOKIE_WEEKACT, wallSeconds()));
	return {.more = totalsAsTheyAre(player, level)};
}

constexpr KnownOperation table[] = {
	{SYS_ACTIVITY, "addPlayTime", addWeekdayPlays},
	{SYS_ACTIVITY, "addWeekendPlayTime", addWeekendPlays},
	{SYS_ACTIVITY, "addUseItemTimes", addDailyCharge},
	{SYS_ACTIVITY, "readyGo", startRun},
	{SYS_ACTIVITY, "enterScene", noteOnly},
	{SYS_ACTIVITY, "upload", endRun},
};
}

OperationTable eventRunOperations()
{
	return table;
}
