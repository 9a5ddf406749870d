// The two events that come round every week: the star battle from Tuesday to Sunday, and the monster road at
// the weekend. When they are open, what plays cost, and what can be won.
#pragma once

#include "rules/cooldown_ids.h"
#include "rules/define.h"
#include "rules/shop/rewards.h"

#include <vector>

constexpr int star_battle_opens_at = 1026; // a level of the river
constexpr int monster_road_opens_at = 1031;

constexpr std::int64_t plays_price = 60; // gold
constexpr std::int64_t plays_sold = 2;
constexpr std::int64_t free_weekday_plays = 2;      // a day, for two levels of the map
constexpr std::int64_t free_weekend_plays = 3;      // a day
constexpr std::int64_t fewest_ranked_stars = 60;    // to stand in the star battle's ranking
constexpr std::size_t fewest_ranked_friends = 10;   // with the player: among fewer there is no prize
constexpr std::size_t longest_champion_words = 100; // letters

// The server's refusal codes.
namespace event_refusal
{
constexpr int no_prize_now = 4; // of the limited event
constexpr int flower_given = 5001;
constexpr int wrong_clock = 60003;
constexpr int no_weekday_plays = 60004;
constexpr int closed = 60005;
constexpr int star_tier_taken = 60007;
constexpr int rank_prize_taken = 60008;
constexpr int not_reached = 60010;
constexpr int too_few_friends = 60011;
constexpr int still_counting = 60014;
constexpr int no_weekend_plays = 60015;
constexpr int box_taken = 60016;
constexpr int box_not_reached = 60017;
}

constexpr bool isWeeklyLevel(std::int64_t level)
{
	return level == weekday_level || level == weekend_level;
}

// The day's plays are Flag1 of this record.
constexpr int playsRecordOf(std::int64_t level)
{
	return level == weekday_level ? COOL_STARWAR : COOL_WEEKENDACT;
}

// Last week's prize for the rank among friends was taken.
constexpr int rankPrizeRecordOf(std::int64_t level)
{
	return level == weekday_level ? COOL_STARWAR_FRIEND_REWARD : COOL_WEEKENDACT_FRIEND_REWARD;
}

bool isEventDay(std::int64_t level, std::int64_t time);
std::int64_t mondayOf(std::int64_t time, int weeks_later = 0); // the midnight at which its week began
bool isWeekBeingCounted(std::int64_t time);                    // Monday's first hour: the last runs come in

// Opening the star battle gives one point of its charge a day. False when there is none to get.
bool giveDailyCharge(Records<CooldownRecord>& cooldowns, std::int64_t time);

bool isPhoneNumber(std::string_view number); // any eleven digits; a Thai one is 66 and nine more

struct RewardTier
{
	std::int64_t num = 0; // to be reached within the week
	Reward reward = {};
};
struct ActivityRewards
{
	std::vector<RewardTier> stars; // the star battle's
	std::vector<RewardTier> score; // the two ladders of the weekend
	std::vector<RewardTier> coins;
	std::vector<Reward> ranks; // among friends, the first place first
};
const ActivityRewards& Activity_Reward(std::int64_t level); // empty for any other level
