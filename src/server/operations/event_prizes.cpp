// What the events give: the week's tiers and boxes, last week's rank among friends,
// the limited event's prize.
#include "core/clock.h"
#include "rules/cooldowns.h"
#include "rules/events/weekly_events.h"
#include "rules/protocol/result_codes.h"
#include "server/event_standings.h"
#include "server/neighbours.h"
#include "server/operations/tables.h"
#include "server/post.h"

#include <algorithm>

namespace
{
// What was taken can be earned anew from the first second of Monday on. The record spans its whole week, so
// that it also counts if it was noted while the clock ran ahead.
void markTaken(PlayerData& player, std::int64_t id, std::int64_t week)
{
	CooldownRecord taken = dailyCooldown(id, weekBegins(week));
	taken.EndTime = weekBegins(week + 1) - 1;
	addCooldown(player, taken);
}

void markTakenThisWeek(PlayerData& player, std::int64_t id)
{
	markTaken(player, id, weekOf(wallSeconds()));
}

OperationResult handOut(PlayerData& player, const Reward& reward)
{
	giveReward(player.basic, player.items, reward, wallSeconds());
	Value::List items;
	for (const ItemCount& item : reward.items)
		items.push_back(item.id);
	return {0, Value::Record{{"money", reward.money}, {"gold", reward.gold}, {"items", items}}};
}

// --- the ladders

struct Ladder
{
	std::int64_t level;
	std::vector<RewardTier> ActivityRewards::* tiers;
	std::int64_t ActivityRecord::* total;
	int taken_record; // and the tier
	int taken;        // its two refusals
	int not_reached;
};
constexpr Ladder star_ladder = {weekday_level, &ActivityRewards::stars, &ActivityRecord::record,
	COOL_STARWAR_LEVEL_REWARD, event_refusal::star_tier_taken, event_refusal::not_reached};
constexpr Ladder score_ladder = {weekend_level, &ActivityRewards::score, &ActivityRecord::record,
	COOL_WEEKENDACT_SCORE_REWARD, event_refusal::box_taken, event_refusal::box_not_reached};
constexpr Ladder coin_ladder = {weekend_level, &ActivityRewards::coins, &ActivityRecord::scorePve,
	COOL_WEEKENDACT_COIN_REWARD, event_refusal::box_taken, event_refusal::box_not_reached};

OperationResult claimTier(PlayerData& player, const Ladder& ladder, std::int64_t number)
{
	const std::vector<RewardTier>& tiers = Activity_Reward(ladder.level).*ladder.tiers;
	if (number < 1 || number > std::ssize(tiers))
		return {ERROR_INDEX};
	const RewardTier& tier = tiers[static_cast<std::size_t>(number - 1)];
	const std::int64_t taken = composedCooldown(ladder.taken_record, number);
	if (isRunning(player.cooldowns, taken, wallSeconds()))
		return {ladder.taken};
	const auto totals = player.activities.find(ladder.level);
	if (totals == player.activities.end() || totals->second.*ladder.total < tier.num)
		return {ladder.not_reached};
	markTakenThisWeek(player, taken);
	return handOut(player, tier.reward);
}

// Arguments: the level, the tier.
OperationResult claimStarTier(PlayerData& player, const Arguments& arguments)
{
	if (wholeAt(arguments, 0) != weekday_level)
		return {ERROR_INDEX};
	return claimTier(player, star_ladder, wholeAt(arguments, 1));
}

OperationResult claimScoreBox(PlayerData& player, const Arguments& arguments)
{
	return claimTier(player, score_ladder, wholeAt(arguments, 0));
}

OperationResult claimCoinBox(PlayerData& player, const Arguments& arguments)
{
	return claimTier(player, coin_ladder, wholeAt(arguments, 0));
}

// --- what nobody came for

constexpr const char* prizes_sent = "prizes_sent"; // a player's note: the week, by the record of the tier

void sendUntaken(PlayerData& player, const Ladder& ladder, const char* title, std::int64_t now)
{
	const auto totals = player.last_week.find(ladder.level);
	if (totals == player.last_week.end() || totals->second.week == 0)
		return;
	const std::int64_t week = totals->second.week;
	if (week >= weekOf(now) - (isWeekBeingCounted(now) ? 1 : 0))
		return; // its last runs still come in, or the clock ran ahead and that week is yet to come
	std::int64_t taken = composedCooldown(ladder.taken_record, 0);
	for (const RewardTier& tier : Activity_Reward(ladder.level).*ladder.tiers)
	{
		const auto record = player.cooldowns.find(++taken);
		const bool was_taken =
			record != player.cooldowns.end() && record->second.EndTime >= weekBegins(week + 1) - 1;
		if (was_taken || totals->second.*ladder.total < tier.num)
			continue;
		Value& sent = player.notes[prizes_sent].asRecord()[std::to_string(taken)];
		if (sent.whole() >= week)
			continue;
		sent = week;
		markTaken(player, taken, week); // the clock may have run ahead, and the week go on
		deliver(player, letterWith(tier.reward, title));
	}
}

// --- last week among friends

int whyNoRank(std::int64_t level)
{
	if (!isWeeklyLevel(level))
		return ERROR_INDEX;
	return isWeekBeingCounted(wallSeconds()) ? event_refusal::still_counting : ERROR_NONE;
}

Ranking lastRanking(World& world, const PlayerData& player, std::int64_t level)
{
	return friendsRanking(world, player, level, weekOf(wallSeconds()) - 1);
}

// Among too few friends there is no rank: it would promise a prize that does not come.
OperationResult tellLastRank(PlayerData& player, const Arguments& arguments, World& world)
{
	const std::int64_t level = wholeAt(arguments, 0);
	if (const int refusal = whyNoRank(level))
		return {refusal};
	const Ranking friends = lastRanking(world, player, level);
	const bool are_enough = areEnoughFriends(friends, level);
	const std::int64_t place = are_enough ? placeAmongFriends(friends, player.profile.PlayerId, level) : 0;
	return {0, Value::Record{{"myFriendRank", place}, {"enoughFriends", are_enough}}};
}

OperationResult claimRankPrize(PlayerData& player, const Arguments& arguments, World& world)
{
	const std::int64_t level = wholeAt(arguments, 0);
	if (const int refusal = whyNoRank(level))
		return {refusal};
	if (isRunning(player.cooldowns, rankPrizeRecordOf(level), wallSeconds()))
		return {event_refusal::rank_prize_taken};
	const Ranking friends = lastRanking(world, player, level);
	if (!areEnoughFriends(friends, level))
		return {event_refusal::too_few_friends};
	const std::vector<Reward>& prizes = Activity_Reward(level).ranks;
	const std::int64_t place = placeAmongFriends(friends, player.profile.PlayerId, level);
	if (place < 1 || place > std::ssize(prizes))
		return {event_refusal::not_reached};
	markTakenThisWeek(player, rankPrizeRecordOf(level));
	if (level == weekday_level)
		markTakenThisWeek(player, COOL_STARWAR_GLOBAL_REWARD); // it has no other ranking to claim for
	return handOut(player, prizes[static_cast<std::size_t>(place - 1)]);
}

// --- the limited event

// Arguments: the event, a winner's phone number. No phone company stands behind this server: the number is
// kept nowhere.
OperationResult claimLimitedPrize(PlayerData& player, const Arguments& arguments, World& world)
{
	const std::int64_t now = wallSeconds();
	if (!isPrizeTime(world, wholeAt(arguments, 0), now))
		return {event_refusal::no_prize_now};
	const Ranking winners = limitedRanking(world, now);
	if (std::ranges::find(winners, player.profile.PlayerId, &Standing::id) == winners.end())
		return {event_refusal::no_prize_now};
	return {isPhoneNumber(Value(arguments)[1].text()) ? ERROR_NONE : ERROR_INDEX};
}

constexpr KnownOperation table[] = {
	{SYS_ACTIVITY, "GetLevelReward", claimStarTier},
	{SYS_ACTIVITY, "GetWeekendScoreReward", claimScoreBox},
	{SYS_ACTIVITY, "GetWeekendCoinReward", claimCoinBox},
	{SYS_ACTIVITY, "GetFriendAndGlobalRank", tellLastRank},
	{SYS_ACTIVITY, "GetFriendRankReward", claimRankPrize},
	{SYS_ACTIVITY, "getRewardLimitActivity", claimLimitedPrize},
};
}

OperationTable eventPrizeOperations()
{
	return table;
}

void sendUntakenPrizes(PlayerData& player, std::int64_t now)
{
	constexpr const char* from_battle = "รางวัลศึกดวงดาวที่ยังไม่ได้รับ";    // "a star battle prize not yet taken"
	constexpr const char* from_road = "รางวัลถนนสัตว์ประหลาดที่ยังไม่ได้รับ"; // the same of the monster road
	sendUntaken(player, star_ladder, from_battle, now);
	sendUntaken(player, score_ladder, from_road, now);
	sendUntaken(player, coin_ladder, from_road, now);
}
