#include "rules/levels/achievements.h"

#include "rules/cooldown_ids.h"
#include "rules/cooldowns.h"
#include "rules/define.h"

#include <array>

namespace
{
constexpr int milestone_distance = 50; // levels

constexpr Award gold(std::int64_t amount)
{
	return {AWARD_TYPE_GOLD, amount};
}

// By id, from 1: three for rankings, two for moves, two for wins in a row, ten milestones.
constexpr std::array<Award, ACHIEVE_LEVEL_FIFTY_500> awards = {gold(5), gold(100), gold(20), gold(20),
	gold(5), gold(10), gold(20), gold(10), gold(10), gold(20), gold(20), gold(20), gold(20), gold(20),
	gold(20), gold(20), gold(20)};
}

const Award* AchievementAward(std::int64_t achievement)
{
	if (achievement < 1 || achievement > std::ssize(awards))
		return nullptr;
	return &awards[static_cast<std::size_t>(achievement) - 1];
}

int milestoneAt(int level)
{
	const int number = level - MIN_MAPID + 1;
	const int achievement = ACHIEVE_LEVEL_FIFTY_50 + number / milestone_distance - 1;
	const bool is_one =
		number > 0 && number % milestone_distance == 0 && achievement <= ACHIEVE_LEVEL_FIFTY_500;
	return is_one ? achievement : 0;
}

bool isAchievementClaimed(
	const Records<CooldownRecord>& cooldowns, std::int64_t achievement, std::int64_t time)
{
	return isRunning(cooldowns, composedCooldown(COOL_ACHIEVE_AWARD, achievement), time);
}

const Award* claimAchievement(const PlayerBooks& books, std::int64_t achievement, std::int64_t time)
{
	const Award* award = AchievementAward(achievement);
	if (!award || isAchievementClaimed(books.cooldowns, achievement, time))
		return nullptr;
	std::int64_t& balance = award->Awardtype == AWARD_TYPE_GOLD ? books.basic.Gold : books.basic.Money;
	balance += award->Awardnum;
	const std::int64_t claim = composedCooldown(COOL_ACHIEVE_AWARD, achievement);
	const bool daily = achievement < ACHIEVE_LEVEL_FIFTY_50;
	books.cooldowns[claim] = daily ? dailyCooldown(claim, time) : permanentCooldown(claim, time);
	return award;
}
