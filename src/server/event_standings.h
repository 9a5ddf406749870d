// How everybody stands in the events: the weeks as the server opens and closes them, the runs that it books
// into them, and the rankings that follow. The game only adds up.
#pragma once

#include "server/world.h"

#include <string_view>

// On Monday the totals become last week's, and begin at 0. If the clock only ran ahead, the week goes on with
// its totals once the clock is right.
void closeWeek(PlayerData& player, std::int64_t now);

// A run counts for the week in which it began, however late its result comes.
void bookRun(PlayerData& player, const ActivityRecord& run, std::int64_t began);

struct Standing
{
	std::int64_t id = 0;
	std::int64_t record = 0; // which ranks: the star battle's stars, the weekend's score
	std::int64_t score = 0;  // beside it: the star battle's best score, the weekend's coins
};
using Ranking = std::vector<Standing>; // the first place first

// Friends are ranked also when they have not played; along the river, only players who have.
Ranking friendsRanking(World& world, const PlayerData& player, std::int64_t level, std::int64_t week);
Ranking riverRanking(World& world, std::int64_t level, std::int64_t week);

// 0 for a player who has not played enough to be ranked.
std::int64_t placeAmongFriends(const Ranking& friends, std::int64_t id, std::int64_t level);
bool areEnoughFriends(const Ranking& friends, std::int64_t level); // for their ranks to bring prizes

std::int64_t weekendsWon(World& world, std::int64_t id, std::int64_t week); // in the year up to this week

// --- Events that come round by the days of the month, as the server's document has them.
constexpr std::int64_t limited_event = 1001;
constexpr std::int64_t lucky_draw_event = 1002;
constexpr std::int64_t festival_event = 1003;
constexpr std::int64_t clock_may_lead = 3600; // seconds by which a game may tell a time too late

struct EventWindow
{
	std::int64_t begins = 0;
	std::int64_t ends = 0; // the first second after it

	bool holds(std::int64_t time) const { return begins <= time && time < ends; }
};
// "openTime" or "rewardTime", in the month of this time.
EventWindow eventWindow(const World& world, std::int64_t event, std::string_view which, std::int64_t time);

// While the winners of the limited event are known and may claim.
bool isPrizeTime(const World& world, std::int64_t event, std::int64_t now);

// By the score of all weekends of this month's event, down to the last rank that wins a prize.
Ranking limitedRanking(World& world, std::int64_t now);
