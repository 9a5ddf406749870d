#include "rules/events/videos.h"

#include "rules/cooldown_ids.h"
#include "rules/cooldowns.h"
#include "rules/energy.h"
#include "rules/shop/items.h"

#include <algorithm>

namespace
{
constexpr std::int64_t task_gold = 1;
constexpr std::int64_t daily_coins = 2000; // and so many more with each video of the day:
constexpr std::int64_t daily_coins_step = 1000;
constexpr std::int64_t video_counts_for = 6 * 3600; // s

constexpr std::int64_t ship_stays_away = 2 * 3600;
constexpr std::int64_t enough_ship_gold = 30; // a day; the prize that passes it is still paid in full
constexpr std::int64_t failures_when_stuck = 3;

// A prize takes the lots up to its number. A player who is stuck gets more moves six times as often.
constexpr struct
{
	ShipPrize prize;
	int last_when_stuck, last;
} ship_prizes[] = {
	{{.item = more_moves_item}, 3000, 500},
	{{.gold = 10}, 5000, 2500},
	{{.gold = 20}, 6000, 3500},
	{{.item = wand_item}, 7000, 4500},
	{{.item = free_swap_item}, 8000, 6000},
	{{.item = hammer_item}, 9000, 8000},
	{{.item = reshuffle_item}, ship_lots, ship_lots},
};

CooldownRecord& today(Records<CooldownRecord>& cooldowns, std::int64_t id, std::int64_t time)
{
	return runningCooldown(cooldowns, newCooldown(id, COOLDOWN_DAY, 1, time, time));
}

void noteVideo(Records<CooldownRecord>& cooldowns, std::int64_t id, std::int64_t time)
{
	beginCooldown(cooldowns, newCooldown(id, COOLDOWN_SEC, video_counts_for, time, time));
}

void giveEnergy(const PlayerBooks& books, std::int64_t time, bool beyond_the_cap = false)
{
	if (!levelsCostNothing(books.cooldowns, time))
		changeStamina(books.basic, energy_gift, time, beyond_the_cap);
}

// Gold in an even second, coins in an odd one.
VideoPay countDailyVideo(CooldownRecord& day, std::int64_t time)
{
	if (day.Flag1 >= ADS_VEDIO_LIMIT)
		return {};
	const std::int64_t number = ++day.Flag1;
	return time % 2 == 0 ? VideoPay{.gold = number}
						 : VideoPay{.money = daily_coins + daily_coins_step * number};
}

VideoPay countInterstitial(CooldownRecord& day)
{
	if (day.Flag2 >= video_task_goal)
		return {};
	++day.Flag2;
	return {.gold = task_gold};
}

bool hasShipPaidEnough(const Records<CooldownRecord>& cooldowns, std::int64_t time)
{
	return isRunning(cooldowns, COOL_EVENT_ADS_INGAME_REWARD, time) &&
		cooldowns.at(COOL_EVENT_ADS_INGAME_REWARD).Flag1 >= enough_ship_gold;
}
}

VideoPay bookVideo(const PlayerBooks& books, VideoFor kind, std::int64_t time)
{
	VideoPay pay;
	switch (kind)
	{
	case VideoFor::energy:
		noteVideo(books.cooldowns, COOL_EVENT_ADS_STAMINA, time);
		giveEnergy(books, time);
		break;
	case VideoFor::daily:
		pay = countDailyVideo(today(books.cooldowns, COOL_EVENT_ADS_REWARD_DAILY, time), time);
		break;
	case VideoFor::extra_moves:
		noteVideo(books.cooldowns, COOL_EVENT_ADS_DAILY, time);
		break;
	case VideoFor::task:
		pay = countInterstitial(today(books.cooldowns, COOL_EVENT_ADS_REWARD_DAILY, time));
		break;
	case VideoFor::map:
		pay.gold = map_video_gold;
		break;
	}
	books.basic.Gold += pay.gold;
	books.basic.Money += pay.money;
	return pay;
}

VideoDay videoDay(const Records<CooldownRecord>& cooldowns, std::int64_t time)
{
	if (!isRunning(cooldowns, COOL_EVENT_ADS_REWARD_DAILY, time))
		return {};
	const CooldownRecord& day = cooldowns.at(COOL_EVENT_ADS_REWARD_DAILY);
	return {day.Flag1, day.Flag2, day.Flag3 != 0};
}

bool bookVideoBonus(const PlayerBooks& books, std::int64_t time)
{
	if (!videoDay(books.cooldowns, time).isReady())
		return false;
	books.cooldowns.at(COOL_EVENT_ADS_REWARD_DAILY).Flag3 = 1;
	books.basic.Gold += video_bonus_gold;
	giveEnergy(books, time);
	return true;
}

bool bookShareReward(const PlayerBooks& books, std::int64_t time)
{
	if (isRunning(books.cooldowns, COOL_EVENT_SHARE_AWARD, time))
		return false;
	today(books.cooldowns, COOL_EVENT_SHARE_AWARD, time);
	giveEnergy(books, time, true);
	return true;
}

bool mayShipCome(const Records<CooldownRecord>& cooldowns, std::int64_t time)
{
	return !isRunning(cooldowns, COOL_EVENT_ADS_INGAME, time) && !hasShipPaidEnough(cooldowns, time);
}

bool bookShip(Records<CooldownRecord>& cooldowns, std::int64_t time)
{
	return beginCooldown(
		cooldowns, newCooldown(COOL_EVENT_ADS_INGAME, COOLDOWN_SEC, ship_stays_away, time, time));
}

ShipPrize shipPrize(int lot, std::int64_t failures)
{
	for (const auto& row : ship_prizes)
		if (lot <= (failures >= failures_when_stuck ? row.last_when_stuck : row.last))
			return row.prize;
	return {};
}

bool bookShipGold(const PlayerBooks& books, std::int64_t gold, std::int64_t time)
{
	const auto pays_it = [gold](const auto& row) { return row.prize.gold == gold; };
	if (gold <= 0 || std::ranges::none_of(ship_prizes, pays_it) || hasShipPaidEnough(books.cooldowns, time))
		return false;
	today(books.cooldowns, COOL_EVENT_ADS_INGAME_REWARD, time).Flag1 += gold;
	books.basic.Gold += gold;
	return true;
}
