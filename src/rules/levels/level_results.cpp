#include "rules/levels/level_results.h"

#include "core/assets.h"
#include "core/files.h"
#include "core/json.h"
#include "rules/cooldown_ids.h"
#include "rules/cooldowns.h"
#include "rules/define.h"
#include "rules/energy.h"
#include "rules/levels/skips.h"
#include "rules/shop/items.h"
#include "rules/shop/purchases.h"
#include "rules/shop/rewards.h"
#include "rules/tables.h"

#include <algorithm>
#include <map>
#include <optional>

namespace
{
constexpr std::int64_t block_length = 40;
constexpr std::int64_t key_distance = 10; // every tenth level of a block is a key level

// A booster for the first clear of the level that teaches it.
const std::map<std::int64_t, std::int64_t> first_clear_boosters = {{1011, ENERGY_ITEM}, {1014, hammer_item},
	{1018, wand_item}, {1024, free_swap_item}, {1027, reshuffle_item}};

std::optional<LevelTerms> readTermsOf(std::int64_t level)
{
	const auto file = readFile(assetFile("levels/" + std::to_string(level) + ".json"));
	const Value root = parseJson(file.value_or("")).value_or(Value());
	if (root["starCondition"].list().size() != 3 || root["awards"].list().size() != 3)
		return {};
	return readTerms(root);
}

// A server may list up to three levels in this record, and their number in Flag5. One that is won leaves the
// list. Our own server lists none.
void DelOneJumpMap(Records<CooldownRecord>& cooldowns, std::int64_t level, std::int64_t time)
{
	if (!isRunning(cooldowns, COOL_JUMP_MAP, time))
		return;
	CooldownRecord& skips = cooldowns.at(COOL_JUMP_MAP);
	for (std::int64_t* listed : {&skips.Flag1, &skips.Flag2, &skips.Flag3})
		if (skips.Flag5 > 0 && *listed == level)
		{
			*listed = 0;
			--skips.Flag5;
		}
}

void givePrizes(const PlayerBooks& books, const LevelTerms& terms, std::int64_t had, std::int64_t stars,
	std::int64_t time)
{
	const bool member = isVIP2(books.cooldowns, time);
	for (std::int64_t tier = 1; tier <= stars; ++tier)
		for (const LevelReward& prize : terms.awards[static_cast<std::size_t>(tier) - 1])
		{
			const std::int64_t amount = prizeAmount(prize, tier > had, member);
			if (prize.type == "Money")
				books.basic.Money += amount;
			else if (prize.type == "Gold")
				books.basic.Gold += amount;
			else if (prize.type == "Power" && tier > had && !levelsCostNothing(books.cooldowns, time))
				changeStamina(books.basic, amount, time);
		}
}
}

std::int64_t LevelTerms::stars(std::int64_t score) const
{
	for (std::size_t star = starCondition.size(); star > 0; --star)
		if (score >= starCondition[star - 1])
			return static_cast<std::int64_t>(star);
	return 0;
}

std::int64_t prizeAmount(const LevelReward& prize, bool is_new_star, bool is_member)
{
	if (prize.type != "Money")
		return is_new_star ? prize.value : 0;
	const std::int64_t coins = is_new_star ? prize.value : prize.value / 10;
	return is_member ? coins * 3 / 2 : coins;
}

const LevelTerms* levelTerms(std::int64_t level)
{
	static std::map<std::int64_t, std::optional<LevelTerms>> known;
	const bool is_event = level >= MIN_ACTID && level <= MAX_ACTID;
	if (!is_event && (level < MIN_MAPID || level > MAX_MAPID))
		return nullptr;
	const auto [terms, is_new] = known.try_emplace(level);
	if (is_new)
		terms->second = readTermsOf(level);
	return terms->second ? &*terms->second : nullptr;
}

std::int64_t firstClearBooster(std::int64_t level)
{
	const auto gift = first_clear_boosters.find(level);
	return gift == first_clear_boosters.end() ? 0 : gift->second;
}

bool levelsCostNothing(const Records<CooldownRecord>& cooldowns, std::int64_t time)
{
	return isRunning(cooldowns, COOL_EVENT_INFINITE_STAMINA, time) ||
		isRunning(cooldowns, COOL_EVENT_STAMINA_BUY_INFINITE, time);
}

void addFreeHours(Records<CooldownRecord>& cooldowns, std::int64_t hours, std::int64_t time)
{
	constexpr std::int64_t hour = 3600;
	constexpr std::int64_t most = 6 * hour; // a running period is prolonged up to here, and never shortened
	if (isRunning(cooldowns, COOL_EVENT_STAMINA_BUY_INFINITE, time))
	{
		CooldownRecord& period = cooldowns.at(COOL_EVENT_STAMINA_BUY_INFINITE);
		period.EndTime = std::max(period.EndTime, std::min(period.EndTime + hour * hours, time + most));
	}
	else
		cooldowns[COOL_EVENT_STAMINA_BUY_INFINITE] =
			newCooldown(COOL_EVENT_STAMINA_BUY_INFINITE, COOLDOWN_SEC, hour * hours, 0, time);
}

bool bookLevelStart(const PlayerBooks& books, const BookedStart& start)
{
	const auto record = books.levels.find(start.level);
	if (record == books.levels.end() || start.gold < 0 || start.money < 0 || books.basic.Gold < start.gold ||
		books.basic.Money < start.money)
		return false;
	if (!levelsCostNothing(books.cooldowns, start.time) &&
		!changeStamina(books.basic, -level_start_stamina, start.time))
		return false;
	books.basic.Gold -= start.gold;
	books.basic.Money -= start.money;
	++record->second.playCountPve;
	return true;
}

bool isPassed(const ReachedLevelRecord& record)
{
	return record.honorPve > 0 || record.IsGetPve == 1 || record.scorePve == skipped_score;
}

LevelOutcome bookLevelResult(const PlayerBooks& books, const LevelTerms& terms, const BookedResult& result)
{
	const auto found = books.levels.find(result.level);
	if (found == books.levels.end())
		return {};
	const ReachedLevelRecord before = found->second;
	const std::int64_t had = std::max<std::int64_t>(before.honorPve, 0);
	LevelOutcome outcome{.stars = terms.stars(result.score)};
	if (outcome.stars > 0)
	{
		outcome.next_level_opens = openNextLevel(books, result.level + 1, result.time);
		outcome.first_pass = !isPassed(before);
		books.basic.StarCount += std::max<std::int64_t>(outcome.stars - had, 0);
		if (outcome.first_pass)
		{
			DelOneJumpMap(books.cooldowns, result.level, result.time);
			giveKeyReward(books, result.level, result.time);
		}
	}
	ReachedLevelRecord& record = books.levels.at(result.level);
	if (had == 0 && outcome.stars > 0)
	{
		// A player who comes back for the stars of a skipped level, or of one before an open gate, does not
		// wait again.
		const GateRow* gate = MapLockConf(result.level);
		const bool wait_begins = record.IsGetPve == 0 && result.level == books.basic.highestLevel();
		if (gate && gate->needLockTime && wait_begins)
			restartGateWait(books.cooldowns, result.level, result.time);
		record.IsGetPve = 1;
		if (const std::int64_t gift = firstClearBooster(result.level))
			giveItem(books.items, {gift, 1}, result.time);
	}
	givePrizes(books, terms, had, outcome.stars, result.time);
	record.honorPve = std::max(record.honorPve, outcome.stars);
	record.scorePve = std::max(record.scorePve, result.score);
	if (result.level == MIN_MAPID && outcome.stars > 0 && books.basic.RookieStep == 0)
		books.basic.RookieStep = MIN_MAPID;
	return outcome;
}

bool openNextLevel(const PlayerBooks& books, std::int64_t level, std::int64_t time, bool force)
{
	const std::int64_t highest = books.basic.highestLevel();
	if (level != highest + 1 || level < MIN_MAPID || level > MAX_MAPID || (MapLockConf(highest) && !force))
		return false;
	++books.basic.MaxMap;
	books.basic.MaxMapStartTime = time;
	books.levels.try_emplace(level, ReachedLevelRecord{.mapId = level});
	return true;
}

void giveKeyReward(const PlayerBooks& books, std::int64_t level, std::int64_t time)
{
	if (level % key_distance != 0)
		return;
	const std::int64_t blocks_before = (books.basic.highestLevel() - MIN_MAPID) / block_length;
	const std::int64_t last_of_block = (blocks_before + 1) * block_length + MIN_MAPID - 1;
	for (std::int64_t key = last_of_block; key > last_of_block - block_length; key -= key_distance)
	{
		const auto record = books.levels.find(key);
		const bool done = record != books.levels.end() && isPassed(record->second);
		if (key != level && !done)
			return;
	}
	if (const BlockReward* reward = MapRewardWithKey(last_of_block))
		giveItem(books.items, {reward->itemId, reward->itemCount}, time);
}

void restartGateWait(Records<CooldownRecord>& cooldowns, std::int64_t level, std::int64_t time)
{
	if (const GateRow* gate = MapLockConf(level))
		cooldowns[COOL_EVENT_TIMEUP_UNLOCK] =
			newCooldown(COOL_EVENT_TIMEUP_UNLOCK, COOLDOWN_SEC, gate->lockTime, time, time);
}
