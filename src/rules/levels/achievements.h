// Deeds in a level that are worth gold to the player who shares them. Those of skill pay once a day, the
// milestones along the river once in a life.
#pragma once

#include "rules/levels/level_results.h"

constexpr int ACHIEVE_FRIENG_FIRST = 1; // the best score among friends
constexpr int ACHIEVE_ALL_FIRST = 2;
constexpr int ACHIEVE_ALL_FIFTIETH = 3;
constexpr int ACHIEVE_STEP_FIVE = 4; // won within five moves
constexpr int ACHIEVE_STEP_LAST = 5;
constexpr int ACHIEVE_LEVEL_TEN = 6; // wins in a row
constexpr int ACHIEVE_LEVEL_TWENTY = 7;
constexpr int ACHIEVE_LEVEL_FIFTY_50 = 8; // the first milestone; each further id lies fifty levels on
constexpr int ACHIEVE_LEVEL_FIFTY_500 = 17;

constexpr int AWARD_TYPE_GOLD = 1; // any other pays coins

struct Award
{
	int Awardtype = AWARD_TYPE_GOLD;
	std::int64_t Awardnum = 0;
};
const Award* AchievementAward(std::int64_t achievement); // none for an id that means nothing

int milestoneAt(int level); // its achievement; 0 where there is none

bool isAchievementClaimed(
	const Records<CooldownRecord>& cooldowns, std::int64_t achievement, std::int64_t time);

// What was paid. None, and nothing has changed, when it is claimed already.
const Award* claimAchievement(const PlayerBooks& books, std::int64_t achievement, std::int64_t time);
